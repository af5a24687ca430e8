#include "platform/rtmp/Peer.h"

#include "platform/rtmp/Session.h"

namespace palvant::rtmp {

Peer::Peer(Transport *transport, QObject *parent)
    : QObject(parent), m_session(std::make_unique<Session>(transport, Handshake::Side::Server)) {
    connect(m_session.get(), &Session::called, this, &Peer::run);
    connect(m_session.get(), &Session::ended, this, [this] { hangUp(); });
    connect(m_session.get(), &Session::received, this, [this](const Message &message) {
        if (PeerStream *stream = m_streams.value(message.stream))
            emit stream->received(message);
    });
    connect(m_session.get(), &Session::dataReceived, this,
            [this](const Message &message, const QVariantList &values) {
                if (PeerStream *stream = m_streams.value(message.stream))
                    emit stream->dataReceived(values.value(0).toString(), values.mid(1), message.time);
            });
}

Peer::~Peer() = default;

QString Peer::url() const {
    return m_commandObject.value("tcUrl").toString();
}

void Peer::accept(const QVariantMap &info) {
    if (!m_session)
        return;
    const int encoding = m_commandObject.value("objectEncoding").toInt();
    QVariantMap status{{"level", "status"},
                       {"code", "NetConnection.Connect.Success"},
                       {"description", "Connection succeeded."},
                       {"objectEncoding", encoding}};
    status.insert(info);
    m_session->answerConnect({"_result", m_request, QVariantMap{{"capabilities", 31}}, {status}});
    m_session->accepted(encoding == 3 ? Command::Encoding::Amf3 : Command::Encoding::Amf0);
}

void Peer::reject(const QString &description, const QVariantMap &info) {
    if (!m_session)
        return;
    QVariantMap status{
        {"level", "error"}, {"code", "NetConnection.Connect.Rejected"}, {"description", description}};
    status.insert(info);
    m_session->answerConnect({"_error", m_request, {}, {status}});
    hangUp();
}

void Peer::call(const QString &method, const QVariantList &arguments, Answer result, Answer failure) {
    if (m_session)
        m_session->call(method, arguments, std::move(result), std::move(failure));
}

void Peer::hangUp(const QByteArray &last) {
    if (!m_session)
        return;
    m_session->write(last);
    m_session.reset();
    QMetaObject::invokeMethod(
        this,
        [this] {
            for (PeerStream *stream : std::exchange(m_streams, {}))
                emit stream->closed();
            emit closed();
            deleteLater();
        },
        Qt::QueuedConnection);
}

void Peer::write(const QByteArray &garbage) {
    if (m_session)
        m_session->write(garbage);
}

void Peer::run(const Command &command) {
    if (command.name == "connect") {
        m_request = command.number;
        m_commandObject = command.object.toMap();
        m_arguments = command.arguments;
        emit requested();
    } else if (command.name == "createStream") {
        const quint32 id = m_streams.isEmpty() ? 1 : m_streams.lastKey() + 1;
        m_streams[id] = new PeerStream(this, id);
        m_session->send(Command{"_result", command.number, {}, {double(id)}});
    } else if (command.name == "deleteStream") {
        if (PeerStream *stream = m_streams.take(command.arguments.value(0).toUInt())) {
            stream->deleteLater();
            emit stream->closed();
        }
    } else if (PeerStream *stream = m_streams.value(command.stream)) {
        stream->run(command);
    } else {
        const auto answer = [session = QPointer(m_session.get()), number = command.number,
                             open = std::make_shared<bool>(command.number != 0)](const QString &kind) {
            return [=](const QVariant &value) {
                if (session && std::exchange(*open, false))
                    session->send(Command{kind, number, {}, {value}});
            };
        };
        emit called({command.name, command.arguments, answer("_result"), answer("_error")});
    }
}

} // namespace palvant::rtmp
