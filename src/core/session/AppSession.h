#pragma once

#include "core/session/SessionMap.h"

namespace palvant {

class TimeManager;

// The registry of the application's managers.
class AppSession final : public QObject {
    Q_OBJECT

public:
    static inline const QString STATUS_NOT_AUTHENTICATED = "notAuthenticated";
    static inline const QString STATUS_AUTHENTICATED = "authenticated";

    // The one session, created when it is first asked for.
    static AppSession &session();
    static TimeManager &timeManager();

    // None when there is no manager of that name.
    Manager *getManagerByName(const QString &name) const;
    const QString &authStatus() const { return m_status; }

    // Once a manager that was registered here has started, and all others too, the session is authenticated.
    void registerAuthManager(Manager *manager);
    // Begins anew, with new managers. The old ones live on for those who listen to them.
    void clearSession();

signals:
    void sessionInitialized();
    void loggedOut();

private:
    explicit AppSession(QObject *parent);
    void createManagers();
    void authManagerInitialized();

    SessionMap m_map;
    QString m_status = STATUS_NOT_AUTHENTICATED;
};

} // namespace palvant
