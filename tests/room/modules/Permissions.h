#pragma once

#include "room/Module.h"

namespace palvant::room {

struct Permission {
    QString name;
    bool value = false;
    QString group;
    auto fields() { return std::tie(name, value, group); }
};

struct Role {
    QString id;
    QString caption;
    std::optional<QByteArray> icon;
    std::vector<Permission> permissions;
    auto fields() { return std::tie(id, caption, icon, permissions); }
};

class Permissions : public Module {
public:
    static inline const QString LISTENER = "1";
    static inline const QString HOST = "2";
    static inline const QString SPEAKER = "3";

    explicit Permissions(Room &room);

    // The permissions of a participant. They come from the role. A participant with permissions of their own
    // has no role.
    std::vector<Permission> of(const QString &userId) const;
    bool may(const QString &userId, const QString &permission) const;

    // Changes one permission of one participant, and tells the participant.
    void grant(const QString &userId, const QString &permission, bool value = true);

private:
    std::vector<Role> getRoles(Client &client);
    std::vector<Permission> getOwnPermissions(Client &client);
    std::vector<Permission> getUserPermissions(Client &client, const QString &userId);
    void setUserRole(Client &client, const QString &userId, const QString &roleId);
    void setRolePermissions(Client &client, const QString &roleId,
                            const std::vector<Permission> &permissions);
    void setUserPermissions(Client &client, const QString &userId,
                            const std::vector<Permission> &permissions);

    Role &role(const QString &id);
    void tell(const QString &userId);

    std::vector<Role> m_roles;
    QHash<QString, std::vector<Permission>> m_own;
};

} // namespace palvant::room
