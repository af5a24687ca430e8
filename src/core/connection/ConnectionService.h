#pragma once

#include "core/connection/ConnectionObject.h"
#include "lib/clock/Clock.h"

namespace palvant {

// Finds out which address of the server answers, and opens the connection to the room.
class ConnectionService final : public QObject {
    Q_OBJECT

public:
    // The first address that accepted a connection; null when none did.
    using Tested = std::function<void(const QString &address)>;

    explicit ConnectionService(QObject *parent = nullptr);
    static ConnectionService &getInstance();

    // Tries one address after the other, a further one every ten seconds, while those before may still
    // answer. The function runs once, unless the search is ended: by stopTrying or by a new one.
    void testConnections(const QStringList &addresses, Tested tested);
    void stopTrying();

    // Returns the connection at once, still connecting; what becomes of it comes as a ConnectionEvent.
    rtmp::Connection *connect(const QString &address, const QString &room, const QVariantList &arguments);

private:
    void tryNext();
    void probeChanged(ConnectionObject *probe);
    void finish(const QString &address);
    void connectionChanged(ConnectionObject *connection);

    Tested m_tested; // none while nothing is searched
    QList<ConnectionObject *> m_probes;
    // The probe that was started last; goes on growing behind the end of the list.
    qsizetype m_newest = -1;
    qsizetype m_failed = 0;
    qsizetype m_ticks = 0;
    Timer m_timer;
};

} // namespace palvant
