#include "platform/rtmp/PeerStream.h"

#include "platform/amf/Amf.h"
#include "platform/rtmp/Peer.h"
#include "platform/rtmp/Session.h"

namespace palvant::rtmp {

PeerStream::PeerStream(Peer *peer, quint32 id) : QObject(peer), m_id(id) {}

Peer *PeerStream::peer() const {
    return static_cast<Peer *>(parent());
}

void PeerStream::report(const QString &code, const QString &description, const QVariantMap &info) {
    QVariantMap status{{"level", "status"}, {"code", code}, {"description", description}};
    status.insert(info);
    if (peer()->m_session)
        peer()->m_session->send(Command{"onStatus", 0, {}, {status}, m_id});
}

void PeerStream::send(MessageType type, quint32 time, const QByteArray &body) {
    if ((type == MessageType::Audio && !m_sendsAudio) || (type == MessageType::Video && !m_sendsVideo))
        return;
    if (peer()->m_session)
        peer()->m_session->send(Message{type, time, body, m_id});
}

void PeerStream::sendData(const QString &name, const QVariantList &values, quint32 time) {
    send(MessageType::Data0, time, amf::write0(QVariantList{name} + values));
}

void PeerStream::run(const Command &command) {
    const QVariant first = command.arguments.value(0);
    if (command.name == "publish") {
        m_name = first.toString();
        emit peer()->published(this, command.arguments.value(1, "live").toString());
    } else if (command.name == "play") {
        m_name = first.toString();
        emit peer()->played(this, command.arguments.value(1, -2000).toDouble() / 1000);
    } else if (command.name == "pause") {
        emit paused(first.toBool(), command.arguments.value(1).toDouble() / 1000);
    } else if (command.name == "seek") {
        emit sought(first.toDouble() / 1000);
    } else if (command.name == "receiveAudio") {
        m_sendsAudio = first.toBool();
    } else if (command.name == "receiveVideo") {
        m_sendsVideo = first.toBool();
    }
}

} // namespace palvant::rtmp
