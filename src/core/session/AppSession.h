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

    // Returns a null pointer if there is no manager of this name.
    Manager *getManagerByName(const QString &name) const;
    const QString &authStatus() const { return m_status; }

    // The session becomes authenticated when this manager and all others have started.
    void registerAuthManager(Manager *manager);
    // Makes new managers. The old ones are kept, since others may still be connected to them.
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
