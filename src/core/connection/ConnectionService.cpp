#include "core/connection/ConnectionService.h"

#include "core/connection/ConnectionEvent.h"
#include "core/events/PreloaderEvent.h"
#include "lib/log/Guard.h"
#include "lib/log/LogUtil.h"
#include "lib/log/Secrets.h"
#include "lib/texts/Resource.h"
#include "lib/utils/URL.h"

#include <QCoreApplication>

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.connection.ConnectionService");

constexpr double CONNECTDELAY = 10000;
// The search gives up so many ticks after the last address was tried.
constexpr qsizetype CANTCONNECTDELAYCOUNT = 2;

// Among the sign-in values: the session's id, the participant's password and that of the event.
constexpr std::array SECRETS{1, 3, 5};

} // namespace

ConnectionService::ConnectionService(QObject *parent) : QObject(parent), m_timer(CONNECTDELAY) {
    connect(&m_timer, &Timer::ticked, this, [this] {
        ++m_ticks;
        tryNext();
    });
}

ConnectionService &ConnectionService::getInstance() {
    static QPointer<ConnectionService> service;
    if (!service)
        service = new ConnectionService(QCoreApplication::instance());
    return *service;
}

void ConnectionService::testConnections(const QStringList &addresses, Tested tested) {
    stopTrying();
    m_newest = -1;
    m_failed = 0;
    m_tested = std::move(tested);
    for (const QString &address : addresses) {
        if (!address.isEmpty())
            m_probes += new ConnectionObject(address, this);
    }
    m_timer.start();
    tryNext();
}

void ConnectionService::stopTrying() {
    m_timer.stop();
    m_ticks = 0;
    m_tested = {};
    for (ConnectionObject *probe : std::exchange(m_probes, {})) {
        probe->disconnect(this);
        probe->close();
        probe->deleteLater();
    }
}

void ConnectionService::tryNext() {
    ++m_newest;
    if (m_newest < m_probes.size()) {
        ConnectionObject *probe = m_probes.at(m_newest);
        log.info("Checking url: {0}", probe->address());
        probe->open("connect");
        connect(probe, &ConnectionObject::statusChanged, this, [this, probe] { probeChanged(probe); });
    } else if (m_failed == m_probes.size() || m_ticks >= m_probes.size() + CANTCONNECTDELAYCOUNT) {
        finish({});
    }
}

void ConnectionService::probeChanged(ConnectionObject *probe) {
    log.info("Trying URL {0} status: {1}", probe->address(), probe->statusName());
    if (probe->status() == ConnectionObject::Connected) {
        finish(probe->address());
    } else if (probe->status() == ConnectionObject::Failed || probe->status() == ConnectionObject::Rejected) {
        ++m_failed;
        if (probe == m_probes.value(m_newest)) {
            m_timer.start();
            tryNext();
        }
    }
}

void ConnectionService::finish(const QString &address) {
    const Tested tested = m_tested;
    stopTrying();
    guarded(u"testConnections", [&] { tested(address); });
}

rtmp::Connection *ConnectionService::openConnection(const QString &address, const QString &room,
                                                    const QVariantList &arguments) {
    for (const int index : SECRETS)
        Secrets::add(arguments.value(index).toString());
    log.info("Connecting to url: {0}{1}", address, room);
    const URL url(address);
    const QString loading = text("all", "loadingText", {url.protocol(), url.port()});
    PreloaderEvent(PreloaderEvent::PRELOADER_TEXT, loading).dispatch();

    auto *connection = new ConnectionObject(address, this);
    connection->open(room, {QVariant(arguments)});
    connect(connection, &ConnectionObject::statusChanged, this,
            [this, connection] { connectionChanged(connection); });
    return connection->netConnection();
}

void ConnectionService::connectionChanged(ConnectionObject *connection) {
    log.info("Connecting URL {0} status: {1}", connection->address(), connection->statusName());
    static const QHash<ConnectionObject::Status, QString> types{
        {ConnectionObject::Connected, ConnectionEvent::SUCCESS},
        {ConnectionObject::Failed, ConnectionEvent::FAILED},
        {ConnectionObject::Rejected, ConnectionEvent::REJECTED},
        {ConnectionObject::Closed, ConnectionEvent::CLOSED}};
    if (!types.contains(connection->status()))
        return;
    ConnectionEvent(types[connection->status()], connection).dispatch();
    if (connection->status() != ConnectionObject::Connected)
        connection->deleteLater();
}

} // namespace palvant
