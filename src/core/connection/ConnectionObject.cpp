#include "core/connection/ConnectionObject.h"

#include "lib/log/LogUtil.h"

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.connection.ConnectionObject");

} // namespace

ConnectionObject::ConnectionObject(QString address, QObject *parent)
    : QObject(parent), m_address(std::move(address)) {
    connect(&m_netConnection, &rtmp::Connection::reported, this, &ConnectionObject::report);
}

void ConnectionObject::setStatus(Status status) {
    m_status = status;
    emit statusChanged();
}

void ConnectionObject::open(const QString &room, const QVariantList &arguments) {
    m_netConnection.open(m_address + room, {QVariant(arguments)});
    m_statusName = "Connecting";
    setStatus(Connecting);
}

void ConnectionObject::close() {
    m_netConnection.disconnect(this);
    m_netConnection.close();
}

void ConnectionObject::report(const rtmp::Status &status) {
    static const QHash<QString, Status> statuses{{"NetConnection.Connect.Success", Connected},
                                                 {"NetConnection.Connect.Failed", Failed},
                                                 {"NetConnection.Connect.Rejected", Rejected},
                                                 {"NetConnection.Connect.Closed", Closed}};
    log.debug("Url: {0}, status:{1}", m_address, status.code);
    if (!status.description.isEmpty())
        log.debug("{0}", status.description);
    m_statusName = status.code.section('.', -1);
    const auto known = statuses.find(status.code);
    if (known != statuses.end())
        setStatus(*known);
}

} // namespace palvant
