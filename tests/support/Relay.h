#pragma once

#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "platform/rtmp/Stream.h"
#include "support/Wait.h"

namespace palvant::test {

// A server on this computer, with a connection to it. Each stream that is published goes to everybody who
// plays it.
class Relay : public QObject {
public:
    Relay() {
        server.listen();
        connect(&server, &rtmp::Server::requested, this, &Relay::serve);
        connection.open(QString("rtmp://localhost:%1/a").arg(port()));
    }

    quint16 port() const { return server.port(); }

    rtmp::Server server;
    rtmp::Connection connection;
    QList<QPointer<rtmp::PeerStream>> players;

private:
    void serve(rtmp::Peer *peer) {
        connect(peer, &rtmp::Peer::published, this, [this](rtmp::PeerStream *stream) {
            connect(stream, &rtmp::PeerStream::received, this, [this](const rtmp::Message &message) {
                for (const auto &player : players) {
                    if (player)
                        player->send(message.type, message.time, message.body);
                }
            });
            stream->report("NetStream.Publish.Start");
        });
        connect(peer, &rtmp::Peer::played, this, [this](rtmp::PeerStream *stream) {
            players += stream;
            stream->report("NetStream.Play.Start");
        });
        peer->accept();
    }
};

} // namespace palvant::test
