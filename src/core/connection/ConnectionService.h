#pragma once

#include "core/connection/ConnectionObject.h"
#include "lib/clock/Clock.h"

namespace palvant {

// Finds an address at which the server answers, and opens the connection to the room.
class ConnectionService final : public QObject {
    Q_OBJECT

public:
    // Gets the first address that accepted a connection, or a null text if none did.
    using Tested = std::function<void(const QString &address)>;

    explicit ConnectionService(QObject *parent = nullptr);
    static ConnectionService &getInstance();

    // Tries one address after the other. If an address doesn't answer within ten seconds, the next one is
    // tried beside it. The function is called once, unless stopTrying() or another search ends this one.
    void testConnections(const QStringList &addresses, Tested tested);
    void stopTrying();

    // Returns the connection at once, while it is still connecting. A ConnectionEvent tells the result.
    rtmp::Connection *openConnection(const QString &address, const QString &room,
                                     const QVariantList &arguments);

private:
    void tryNext();
    void probeChanged(ConnectionObject *probe);
    void finish(const QString &address);
    void connectionChanged(ConnectionObject *connection);

    Tested m_tested; // empty if no search is going on
    QList<ConnectionObject *> m_probes;
    // The number of the last probe that was started. After the last probe it goes on counting.
    qsizetype m_newest = -1;
    qsizetype m_failed = 0;
    qsizetype m_ticks = 0;
    Timer m_timer;
};

} // namespace palvant
