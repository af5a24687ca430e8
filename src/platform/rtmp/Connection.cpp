#include "platform/rtmp/Connection.h"

#include "platform/rtmp/Address.h"
#include "platform/rtmp/Session.h"
#include "platform/rtmp/Stream.h"

#include <QTimer>

namespace palvant::rtmp {

static const QString kSuccess = "NetConnection.Connect.Success";
static const QString kClosed = "NetConnection.Connect.Closed";
static const QString kFailed = "NetConnection.Connect.Failed";
static const QString kRejected = "NetConnection.Connect.Rejected";

static const QVariantMap kCallFailed{
    {"level", "error"}, {"code", "NetConnection.Call.Failed"}, {"description", "There is no connection"}};

static QVariantMap commandObject(const QString &url) {
    return {{"app", Address::parse(url).value_or(Address{}).application},
            {"flashVer", "LNX 11,2,202,0"},
            {"tcUrl", url},
            {"fpad", false},
            {"capabilities", 239},
            {"audioCodecs", 3575},
            {"videoCodecs", 252},
            {"videoFunction", 1},
            {"objectEncoding", 3}};
}

Connection::Connection(QObject *parent) : QObject(parent) {}

Connection::~Connection() {
    for (Stream *stream : std::as_const(m_streams))
        stream->lose();
}

void Connection::open(const QString &url, const QVariantList &arguments) {
    close();
    m_url = url;
    m_session = std::make_unique<Session>(Transport::to(url), Handshake::Side::Client);
    connect(m_session.get(), &Session::connectAnswered, this, &Connection::decide);
    connect(m_session.get(), &Session::called, this, &Connection::run);
    connect(m_session.get(), &Session::received, this, [this](const Message &message) {
        if (Stream *stream = m_streams.value(message.stream))
            stream->handle(message);
    });
    connect(m_session.get(), &Session::dataReceived, this,
            [this](const Message &message, const QVariantList &values) {
                if (Stream *stream = m_streams.value(message.stream))
                    stream->handle(message, values);
            });
    connect(m_session.get(), &Session::ended, this, [this](const QString &reason) {
        end({m_connected ? kClosed : kFailed, reason, {}});
    });
    QTimer::singleShot(Transport::patience, m_session.get(), [this] {
        if (!m_connected)
            end({kFailed, "The server does not answer", {}});
    });
    m_session->connectTo(commandObject(url), arguments);
}

void Connection::close() {
    if (m_session)
        end({kClosed, {}, {}});
}

void Connection::call(const QString &method, const QVariantList &arguments, Answer result, Answer failure) {
    if (m_session)
        m_session->call(method, arguments, std::move(result), std::move(failure));
    else
        QMetaObject::invokeMethod(
            this, [failure] { Session::run(failure, kCallFailed); }, Qt::QueuedConnection);
}

void Connection::setClient(Client client) {
    m_client = std::move(client);
}

void Connection::decide(bool accepted, const QVariant &answer) {
    if (m_connected)
        return;
    Status status = Status::from(answer);
    if (accepted && (status.code.isEmpty() || status.code == kSuccess)) {
        m_connected = true;
        const bool amf3 = status.info.value("objectEncoding").toInt() == 3;
        m_session->accepted(amf3 ? Command::Encoding::Amf3 : Command::Encoding::Amf0);
        emit reported({kSuccess, status.description, status.info});
    } else {
        end({status.code == kFailed ? kFailed : kRejected, status.description, status.info});
    }
}

// Each notice comes in an event of its own, since each of them may delete this object.
void Connection::end(const Status &status) {
    const auto later = [this](auto function) {
        QMetaObject::invokeMethod(this, std::move(function), Qt::QueuedConnection);
    };
    for (const Answer &failure : m_session->takeFailures())
        later([failure] { Session::run(failure, kCallFailed); });
    later([this, status] { emit reported(status); });
    for (Stream *stream : std::exchange(m_streams, {}))
        stream->lose();
    m_connected = false;
    m_session.reset();
}

void Connection::run(const Command &command) {
    if (command.name == "onStatus")
        return handle(Status::from(command.arguments.value(0)), command.stream);
    QVariant answer;
    const Client client = m_client; // a copy: the function may set another client, or delete this object
    const QPointer<Session> session = m_session.get();
    if (client)
        Session::run([&](const QVariant &) { answer = client(command.name, command.arguments); }, {});
    if (session && command.number != 0)
        session->send(Command{"_result", command.number, {}, {answer}});
}

void Connection::handle(const Status &status, quint32 stream) {
    if (stream != 0) {
        if (Stream *receiver = m_streams.value(stream)) // there is none if the stream was closed just now
            emit receiver->reported(status);
    } else if (status.code != kClosed && status.code != kFailed && status.code != kRejected) {
        emit reported(status);
    } else if (m_connected) {
        end({kClosed, status.description, status.info});
    } else {
        decide(false, status.info);
    }
}

void Connection::forget(quint32 stream) {
    m_streams.remove(stream);
    if (m_session)
        m_session->send(Command{"deleteStream", 0, {}, {double(stream)}});
}

} // namespace palvant::rtmp
