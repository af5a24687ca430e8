#pragma once

#include "platform/rtmp/PeerStream.h"

#include <QHash>

#include <vector>

namespace palvant::rtmp {
class Peer;
}

namespace palvant::room {

// Relays what one client publishes to those who play that name, from its next key frame on.
class Streams : public QObject {
    Q_OBJECT
public:
    using QObject::QObject;

    void serve(rtmp::Peer *peer);

    QStringList published() const;
    // Who plays that stream now and hasn't paused it, and every play since the start.
    std::size_t players(const QString &name) const;
    const QStringList &plays() const { return m_plays; }
    // The next ones who want to publish are refused.
    bool isFull = false;
    // Ends what a client publishes.
    void cut(const QString &name);

    // For a stream that the room itself publishes: it begins anew, and goes on.
    void begin(const QString &name);
    void send(const QString &name, const rtmp::Message &message) { relay(m_live[name], message); }

signals:
    void changed();

private:
    struct Player {
        rtmp::PeerStream *stream;
        bool seesVideo = false;
        bool isPaused = false;
    };
    struct Live {
        rtmp::PeerStream *source = nullptr;
        std::vector<rtmp::Message> headers; // what a decoder needs before all else
        std::vector<Player> players;
    };

    Live &live(const rtmp::PeerStream &stream);
    void publish(rtmp::PeerStream *stream);
    void play(rtmp::PeerStream *stream);
    void sendHeaders(const Live &live, rtmp::PeerStream *stream);
    void pause(rtmp::PeerStream *stream, bool isPaused);
    void end(rtmp::PeerStream *stream); // of publishing or of playing
    void relay(Live &live, const rtmp::Message &message);

    QHash<QString, Live> m_live;
    QStringList m_plays;
};

} // namespace palvant::room
