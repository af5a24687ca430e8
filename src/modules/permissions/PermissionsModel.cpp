#include "modules/permissions/PermissionsModel.h"

namespace palvant::permissions {

PermissionsModel::PermissionsModel() {
    using P = PermissionVO;
    for (const QString &name : {P::ROOM_ADMINISTRATION,
                                P::CONFERENCE_ADMINISTRATION,
                                P::CONFERENCE_CAMERA_PUBLISH,
                                P::CONFERENCE_MICROPHONE_PUBLISH,
                                P::CONFERENCE_PUBLISH_ADMINISTRATION,
                                P::CHAT_INSERT_SMILES,
                                P::CHAT_OPEN_PRIVATE_CHAT,
                                P::CHAT_MODERATION,
                                P::CHAT_WRITE,
                                P::CHAT_ARCHIVATION,
                                P::CHAT_COLORING,
                                P::CHAT_LOOKING_WRITING_USERS,
                                P::SHARE_CONTENT_SHARING,
                                P::RESOURECES_DOWNLOAD,
                                P::RESOURECES_ADMINISTRATION,
                                P::SHARE_ADMINISTRATION,
                                P::SHARE_DRAWING,
                                P::SHARE_POINTER,
                                P::USER_INFO,
                                P::CHAT_ABILITY_SEE_PRIVATE_CHAT,
                                P::LAYOUT_MANAGEMENT,
                                P::SHARE_DESKTOP,
                                P::CHAT_ABILITY_ASK_QUESTIONS,
                                P::CHAT_ABILITY_SEE_QUESTIONS,
                                P::CONFERENCE_USER_SETTINGS_ADMIN,
                                P::USERS_BLOCKING})
        ownPermissionList.append(std::make_shared<PermissionVO>(name));
}

PermissionPointer PermissionsModel::getOwnPermissionByName(const QString &name) const {
    return ownPermissionList.find([&](const PermissionVO &own) { return own.name() == name; });
}

RolePointer PermissionsModel::getRoleById(const QString &id) const {
    return rolesList.find([&](const RoleVO &role) { return role.id() == id; });
}

QStringList PermissionsModel::getRolesId() const {
    QStringList ids;
    for (const RolePointer &role : rolesList)
        ids.append(role->id);
    return ids;
}

void PermissionsModel::updateOwnPermissions(const std::vector<PermissionPointer> &permissions) {
    for (const PermissionPointer &permission : permissions) {
        if (const PermissionPointer own = getOwnPermissionByName(permission->name))
            own->update(*permission);
    }
    initializeComplete();
}

void PermissionsModel::updateRoles(const std::vector<RolePointer> &roles) {
    for (const RolePointer &role : roles) {
        if (const RolePointer known = getRoleById(role->id))
            known->update(*role);
        else
            rolesList.append(role);
    }
}

void PermissionsModel::updateUserRole(UserPermissionsVO &user) const {
    const RolePointer role = rolesList.find([&](const RoleVO &role) {
        return std::ranges::all_of(user.permissions(), [&](const PermissionPointer &permission) {
            const PermissionPointer same = role.getPermissionByName(permission->name);
            return same && same->value() == permission->value();
        });
    });
    user.roleId = role ? role->id : QString("");
}

void PermissionsModel::clearModel() {
    BasicModel::clearModel();
    for (const PermissionPointer &own : ownPermissionList)
        own->value = false;
}

} // namespace palvant::permissions
