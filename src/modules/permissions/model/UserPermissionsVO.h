#pragma once

#include "modules/permissions/model/RoleVO.h"

namespace palvant::permissions {

// What one participant may do, and the role that allows just that.
class UserPermissionsVO final : public WireRecord {
    Q_OBJECT

public:
    Field<QString> id{this, "id"};         // the participant's
    Field<QString> roleId{this, "roleId"}; // empty when no role is the same

    QString userFullName() const;
    const std::vector<PermissionPointer> &permissions() const { return m_permissions; }
    void addPermission(const PermissionPointer &permission);
    PermissionPointer getPermissionByName(const QString &name) const;

    std::shared_ptr<UserPermissionsVO> clone() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

signals:
    // With every write of a value, also one that changes nothing.
    void permissionValueChanged();

private:
    std::vector<PermissionPointer> m_permissions;
};

} // namespace palvant::permissions
