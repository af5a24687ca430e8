#include "core/session/AppSession.h"

#include "core/session/SoundManager.h"
#include "core/session/TimeManager.h"

#include <QCoreApplication>

namespace palvant {

namespace {

QPointer<AppSession> theSession;

} // namespace

AppSession::AppSession(QObject *parent) : QObject(parent) {
    // Set first, since the managers ask for the session while they are being made.
    theSession = this;
    createManagers();
}

AppSession &AppSession::session() {
    if (!theSession)
        new AppSession(QCoreApplication::instance());
    return *theSession;
}

TimeManager &AppSession::timeManager() {
    return *static_cast<TimeManager *>(session().getManagerByName(TimeManager::NAME));
}

void AppSession::createManagers() {
    m_map = {};
    // The clock comes first, since the other managers need it.
    m_map.setObject(TimeManager::NAME, new TimeManager(this));
    m_map.setObject(SoundManager::NAME, new SoundManager(this));
}

Manager *AppSession::getManagerByName(const QString &name) const {
    return qobject_cast<Manager *>(m_map.getObject(name));
}

void AppSession::registerAuthManager(Manager *manager) {
    m_map.setObject(manager->name(), manager);
    connect(manager, &Manager::managerInitialized, this, &AppSession::authManagerInitialized,
            Qt::SingleShotConnection);
}

void AppSession::authManagerInitialized() {
    const QList<Manager *> managers = m_map.managers();
    const bool areAllStarted = std::all_of(managers.begin(), managers.end(), [](const Manager *one) {
        return one->status() == Manager::STATUS_INITIALIZED || one->status() == Manager::STATUS_ERROR;
    });
    if (!areAllStarted || m_status != STATUS_NOT_AUTHENTICATED)
        return;
    m_status = STATUS_AUTHENTICATED;
    emit sessionInitialized();
}

void AppSession::clearSession() {
    createManagers();
    emit loggedOut();
    m_status = STATUS_NOT_AUTHENTICATED;
}

} // namespace palvant
