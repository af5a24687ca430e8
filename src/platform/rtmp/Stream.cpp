#include "platform/rtmp/Stream.h"

#include "platform/amf/Amf.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Session.h"

#include <QtEndian>

namespace palvant::rtmp {

static constexpr quint16 kSetBufferTime = 3;
static constexpr double kLongestBuffer = 3600; // seconds

Stream::Stream(Connection *connection, QObject *parent) : QObject(parent), m_connection(connection) {}

Stream::~Stream() {
    close();
}

void Stream::publish(const QString &name, const QString &kind) {
    begin([this, name, kind] { command("publish", {name, kind}); });
}

void Stream::play(const QString &name, double start) {
    begin([this, name, start] {
        announceBufferTime();
        command("play", {name, start * 1000});
        if (!m_receiveAudio)
            command("receiveAudio", {false});
        if (!m_receiveVideo)
            command("receiveVideo", {false});
    });
}

void Stream::pause() {
    then([this] { command("pause", {true, double(m_time)}); });
}

void Stream::resume() {
    then([this] { command("pause", {false, double(m_time)}); });
}

void Stream::seek(double seconds) {
    then([this, seconds] { command("seek", {seconds * 1000}); });
}

void Stream::close() {
    if (m_id && m_connection) {
        command("closeStream", {});
        m_connection->forget(m_id);
    }
    lose();
}

void Stream::receiveAudio(bool receive) {
    if (std::exchange(m_receiveAudio, receive) != receive && m_id)
        command("receiveAudio", {receive});
}

void Stream::receiveVideo(bool receive) {
    if (std::exchange(m_receiveVideo, receive) != receive && m_id)
        command("receiveVideo", {receive});
}

void Stream::setBufferTime(double seconds) {
    m_bufferTime = seconds;
    if (m_id)
        announceBufferTime();
}

void Stream::send(MessageType type, quint32 time, const QByteArray &body) {
    then([=, this] { m_connection->m_session->send(Message{type, time, body, m_id}); });
}

void Stream::sendData(const QString &name, const QVariantList &values, quint32 time) {
    send(MessageType::Data0, time, amf::write0(QVariantList{name} + values));
}

qsizetype Stream::unsent() const {
    return m_id ? m_connection->m_session->unsent() : 0;
}

// Asks the server for a new stream each time. So late messages of the stream before can't get in between.
void Stream::begin(Step first) {
    close();
    m_bytes = {};
    m_time = 0;
    if (!m_connection)
        return;
    m_steps = {std::move(first)};
    const auto isCurrent = [self = QPointer(this), turn = m_turn] { return self && self->m_turn == turn; };
    const auto refuse = [this, isCurrent](const QVariant &error) {
        if (!isCurrent())
            return;
        lose();
        const Status status = Status::from(error);
        if (m_connection && m_connection->isConnected())
            emit reported({"NetStream.Failed", status.description, status.info});
    };
    m_connection->call(
        "createStream", {},
        [this, isCurrent, refuse, connection = m_connection](const QVariant &answer) {
            const quint32 id = answer.toUInt();
            if (id == 0)
                refuse({});
            else if (isCurrent())
                attach(id);
            else if (connection)
                connection->forget(id);
        },
        refuse);
}

void Stream::attach(quint32 id) {
    m_id = id;
    m_connection->m_streams.insert(id, this);
    for (const Step &step : std::exchange(m_steps, {}))
        step();
}

// Does the step now, or when the server has given the stream a number. If the stream neither publishes nor
// plays, the step is not done at all.
void Stream::then(Step step) {
    if (m_id)
        step();
    else if (!m_steps.isEmpty())
        m_steps.append(std::move(step));
}

void Stream::command(const QString &name, const QVariantList &arguments) {
    m_connection->m_session->send(Command{name, 0, {}, arguments, m_id});
}

void Stream::announceBufferTime() {
    std::array<char, 10> body;
    qToBigEndian(kSetBufferTime, body.data());
    qToBigEndian(m_id, body.data() + 2);
    qToBigEndian(quint32(std::clamp(m_bufferTime, 0., kLongestBuffer) * 1000), body.data() + 6);
    m_connection->m_session->send(Message{MessageType::UserControl, 0, QByteArray(body.data(), body.size())});
}

void Stream::handle(const Message &message) {
    m_time = message.time;
    (message.type == MessageType::Audio ? m_bytes.audio : m_bytes.video) += message.body.size();
    emit received(message);
}

void Stream::handle(const Message &message, const QVariantList &values) {
    m_time = message.time;
    m_bytes.data += message.body.size();
    const QString name = values.value(0).toString();
    if (name == "onStatus")
        emit reported(Status::from(values.value(1)));
    else
        emit dataReceived(name, values.mid(1), message.time);
}

void Stream::lose() {
    const bool ends = m_id || !m_steps.isEmpty();
    ++m_turn;
    m_id = 0;
    m_steps.clear();
    if (ends)
        QMetaObject::invokeMethod(this, &Stream::ended, Qt::QueuedConnection);
}

} // namespace palvant::rtmp
