#pragma once

#include "platform/rtmp/PeerStream.h"

#include <QHash>

#include <vector>

namespace palvant::rtmp {
class Peer;
}

namespace palvant::room {

// Relays what one client publishes to all clients that play a stream of this name. Their video begins with
// the next key frame.
class Streams : public QObject {
    Q_OBJECT
public:
    using QObject::QObject;

    void serve(rtmp::Peer *peer);

    QStringList published() const;
    // How many clients play this stream now, without those that have paused it. plays() has the names of all
    // streams that were ever played.
    std::size_t players(const QString &name) const;
    const QStringList &plays() const { return m_plays; }
    // While this is true, clients that want to publish are refused.
    bool isFull = false;
    // Ends what a client publishes.
    void cut(const QString &name);

    // For streams that the room itself publishes: begin() starts the stream anew, and send() continues it.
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
        std::vector<rtmp::Message> headers; // the settings that a decoder needs first
        std::vector<Player> players;
    };

    Live &live(const rtmp::PeerStream &stream);
    void publish(rtmp::PeerStream *stream);
    void play(rtmp::PeerStream *stream);
    void sendHeaders(const Live &live, rtmp::PeerStream *stream);
    void pause(rtmp::PeerStream *stream, bool isPaused);
    void end(rtmp::PeerStream *stream); // the client has stopped publishing or playing
    void relay(Live &live, const rtmp::Message &message);

    QHash<QString, Live> m_live;
    QStringList m_plays;
};

} // namespace palvant::room
