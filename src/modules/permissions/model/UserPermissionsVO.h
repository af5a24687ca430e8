#pragma once

#include "modules/permissions/model/RoleVO.h"

namespace palvant::permissions {

// What one participant may do, and the role that allows exactly that.
class UserPermissionsVO final : public WireRecord {
    Q_OBJECT

public:
    Field<QString> id{this, "id"};         // the participant's id
    Field<QString> roleId{this, "roleId"}; // empty if no role allows exactly this

    QString userFullName() const;
    const std::vector<PermissionPointer> &permissions() const { return m_permissions; }
    void addPermission(const PermissionPointer &permission);
    PermissionPointer getPermissionByName(const QString &name) const;

    std::shared_ptr<UserPermissionsVO> clone() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

signals:
    // Sent at each write of a permission's value, also if the value stays the same.
    void permissionValueChanged();

private:
    std::vector<PermissionPointer> m_permissions;
};

} // namespace palvant::permissions
