#include "modules/permissions/model/UserPermissionsVO.h"

#include "modules/userslist/UsersListFacade.h"

namespace palvant::permissions {

QString UserPermissionsVO::userFullName() const {
    return ModelsFacade::getUserName(id);
}

void UserPermissionsVO::addPermission(const PermissionPointer &permission) {
    m_permissions.push_back(permission);
    connect(permission.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == "value")
            emit permissionValueChanged();
    });
}

PermissionPointer UserPermissionsVO::getPermissionByName(const QString &name) const {
    return findPermission(m_permissions, name);
}

std::shared_ptr<UserPermissionsVO> UserPermissionsVO::clone() const {
    auto copy = std::make_shared<UserPermissionsVO>();
    copy->id = id;
    copy->roleId = roleId;
    for (const PermissionPointer &permission : m_permissions)
        copy->addPermission(permission->clone());
    return copy;
}

void UserPermissionsVO::write(ParamsReader &out) const {
    out.writeString(id);
    out.writeString(roleId);
    out.writeArray(m_permissions);
}

void UserPermissionsVO::read(ParamsReader &in) {
    id = in.readString();
    roleId = in.readString();
    for (const PermissionPointer &permission : in.readArray<PermissionVO>())
        addPermission(permission);
}

} // namespace palvant::permissions
