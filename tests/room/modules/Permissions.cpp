/*
 * Decides what each participant may do and tells clients when that changes. Permissions come from
 * one of three roles, filled at the start from the RIGHTS table, unless m_own holds a list for the
 * participant, which then takes the place of the role entirely. of() makes this choice, and may(),
 * the getters and tell() all go through it. Changes are stored first and sent afterwards, because
 * tell() reads the stored state again.
 */
#include "room/modules/Permissions.h"

#include "room/Pictures.h"
#include "room/Room.h"

namespace palvant::room {

namespace {

struct Right {
    const char *name;
    const char *group;
    const char *roles; // the ids of the roles that have this permission
};

// Each character of the last column is one role id: "23" means host and speaker, but not listener.
// An empty string gives the permission to no role at first, though it can still be granted later.
constexpr Right RIGHTS[] = {
    {"roomAdministration", "room_group", "2"},
    {"layoutManagement", "room_group", "2"},
    {"userInfo", "room_group", "23"},
    {"usersBlocking", "room_group", "2"},
    {"conferenceAdministrationPerm", "conference_group", "2"},
    {"conferencePublishAdministrationPerm", "conference_group", "2"},
    {"conferenceCameraPublishPerm", "conference_group", "123"},
    {"conferenceMicrophonePublishPerm", "conference_group", "123"},
    {"usersSettingsControl", "conference_group", "2"},
    {"chatWritePerm", "chat_group", "123"},
    {"chatInsertSmylesPerm", "chat_group", "123"},
    {"openPrivateChatPerm", "chat_group", "123"},
    {"chatModerationPerm", "chat_group", "2"},
    {"chatColoringPerm", "chat_group", "23"},
    {"chatArchivationPerm", "chat_group", "2"},
    {"chatLookingWritingUsers", "chat_group", "2"},
    {"chatAbilitySeePrivateChatPerm", "chat_group", ""},
    {"chatAskQuestion", "chat_group", "123"},
    {"chatAllQuestions", "chat_group", "2"},
    {"shareContentSharing", "share_group", "23"},
    {"shareAdministration", "share_group", "2"},
    {"shareDrawing", "share_group", "23"},
    {"sharePointer", "share_group", "23"},
    {"shareDesktop", "share_group", "23"},
    {"resourcesDownload", "resources_group", "123"},
    {"resourcesAdministration", "resources_group", "2"},
};

// Lists every permission of the table, with false for those the role lacks. update() depends on
// this, as it can only change entries that exist. The search for the id works because ids are
// single characters; a role "12" would not be found in "123" for the right reason.
std::vector<Permission> rightsOf(const QString &role) {
    std::vector<Permission> permissions;
    for (const Right &right : RIGHTS)
        permissions.push_back({right.name, QString(right.roles).contains(role), right.group});
    return permissions;
}

// Only the value is taken over; the group in a change is ignored. A name that isn't in the list
// throws. grant() and setUserPermissions() pass a copy, so in that case they store nothing.
void update(std::vector<Permission> &held, const std::vector<Permission> &changes) {
    for (const Permission &change : changes) {
        const auto found = std::ranges::find(held, change.name, &Permission::name);
        if (found == held.end())
            throw ArgumentError("no permission " + change.name);
        found->value = change.value;
    }
}

} // namespace

// getRoles() sets captions by position, so the order listener, host, speaker must stay. Captions
// are empty here because they depend on the language of the client who asks.
Permissions::Permissions(Room &room)
    : Module(room, "permissions"), m_roles{{LISTENER, "", {}, rightsOf(LISTENER)},
                                           {HOST, "", badge("#e0a030"), rightsOf(HOST)},
                                           {SPEAKER, "", badge("#3aa0d8"), rightsOf(SPEAKER)}} {
    on("getRoles", &Permissions::getRoles);
    on("getRolesWithPermissions", &Permissions::getRoles);
    on("getOwnPermissions", &Permissions::getOwnPermissions);
    on("getUserPermissions", &Permissions::getUserPermissions);
    on("setUserRole", &Permissions::setUserRole);
    on("setRolePermissions", &Permissions::setRolePermissions);
    on("setUserPermissions", &Permissions::setUserPermissions);
}

// A participant who isn't in the users list is treated as a listener. A role id that matches no
// role gives an empty list, and so no permissions at all.
std::vector<Permission> Permissions::of(const QString &userId) const {
    if (const auto own = m_own.constFind(userId); own != m_own.constEnd())
        return *own;
    const Person *person = m_room.usersList.find(userId);
    const auto found = std::ranges::find(m_roles, person ? person->role : LISTENER, &Role::id);
    return found == m_roles.end() ? std::vector<Permission>() : found->permissions;
}

// A permission with an unknown name counts as not given, while update() throws for it.
bool Permissions::may(const QString &userId, const QString &permission) const {
    const std::vector<Permission> all = of(userId);
    const auto found = std::ranges::find(all, permission, &Permission::name);
    return found != all.end() && found->value;
}

void Permissions::grant(const QString &userId, const QString &permission, bool value) {
    // Must come before the role is cleared, since of() may still need the role. The copy holds all
    // permissions, not just the changed one: a listener who is granted "shareDrawing" keeps the
    // rest of a listener's values, but later changes to that role no longer reach them.
    std::vector<Permission> own = of(userId);
    update(own, {{permission, value, {}}});
    m_own[userId] = own;
    m_room.usersList.change(userId, [](Person &person) { person.role = ""; });
    tell(userId);
}

std::vector<Role> Permissions::getRoles(Client &client) {
    // A copy, so that captions in one client's language don't end up in the shared roles.
    std::vector<Role> roles = m_roles;
    roles[0].caption = client.text("Participant", "Участник");
    roles[1].caption = client.text("Host", "Ведущий");
    roles[2].caption = client.text("Speaker", "Докладчик");
    return roles;
}

std::vector<Permission> Permissions::getOwnPermissions(Client &client) {
    return of(client.userId);
}

std::vector<Permission> Permissions::getUserPermissions(Client &, const QString &userId) {
    return of(userId);
}

void Permissions::setUserRole(Client &, const QString &userId, const QString &roleId) {
    // Called for its check, so an unknown role throws before anything is lost.
    role(roleId);
    // Without this, of() would go on returning the participant's own list and the new role would
    // have no effect.
    m_own.remove(userId);
    // The change of role is handed to the chat as a function to run, instead of being made
    // directly.
    m_room.chat.changeViewer(
        userId, [&] { m_room.usersList.change(userId, [&](Person &person) { person.role = roleId; }); });
    tell(userId);
}

void Permissions::setRolePermissions(Client &, const QString &roleId,
                                     const std::vector<Permission> &permissions) {
    update(role(roleId).permissions, permissions);
    // The roles are built for each client separately because of the captions. Participants with a
    // list of their own are told as well, though their permissions stay the same.
    for (Client *client : m_room.clients()) {
        client->call(m_name, "updateRoles", {values(getRoles(*client))});
        tell(client->userId);
    }
}

// Does for several permissions what grant() does for one. Even an empty list of changes detaches
// the participant from the role.
void Permissions::setUserPermissions(Client &, const QString &userId,
                                     const std::vector<Permission> &permissions) {
    std::vector<Permission> own = of(userId);
    update(own, permissions);
    m_own[userId] = own;
    m_room.usersList.change(userId, [](Person &person) { person.role = ""; });
    tell(userId);
}

Role &Permissions::role(const QString &id) {
    const auto found = std::ranges::find(m_roles, id, &Role::id);
    if (found == m_roles.end())
        throw ArgumentError("no role " + id);
    return *found;
}

// Sends the complete list, not the difference. Without a client for this participant there is
// nobody to tell, and the stored state is enough.
void Permissions::tell(const QString &userId) {
    if (Client *client = m_room.clientOf(userId))
        client->call(m_name, "updateOwnPermissions", {values(of(userId))});
}

} // namespace palvant::room
