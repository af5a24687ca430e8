#pragma once

#include "platform/rtmp/Peer.h"
#include "platform/rtmp/PeerStream.h"

#include <QObject>

namespace palvant::rtmp {

// The server's side, on loopback: plain connections and those over HTTP reach the same port.
class Server : public QObject {
    Q_OBJECT
public:
    explicit Server(QObject *parent = nullptr);
    ~Server() override;

    bool listen(quint16 port = 0); // 0: any free one
    quint16 port() const;
    void close(); // and hangs up on everybody

signals:
    // A client asks to connect: accept it, reject it, hang up, or leave it waiting.
    void requested(palvant::rtmp::Peer *peer);
};

} // namespace palvant::rtmp
