#include "platform/rtmp/Link.h"

#include "platform/rtmp/ProtocolError.h"

#include <QtEndian>

namespace palvant::rtmp {

static constexpr quint32 kWindow = 2500000;
static constexpr quint16 kPing = 6;
static constexpr quint16 kPong = 7;
static constexpr qsizetype kPartHeader = 11; // of each part of an aggregate; the part ends with its size
static constexpr qsizetype kPartEnd = 4;

Link::Link(Transport *transport, Handshake::Side side)
    : m_transport(transport), m_handshake(side), m_window(kWindow) {
    if (side == Handshake::Side::Client)
        m_transport->write(m_handshake->greeting());
}

Link::~Link() {
    finishPictures();
    m_transport->leave();
}

void Link::send(const Message &message) {
    if (message.body.size() > Message::kGreatestLength) {
        qWarning("A message of %lld bytes is too long to be sent", (long long)message.body.size());
        return;
    }
    const QByteArrayList chunks = m_writer.write(message);
    if (m_handshake) {
        m_waiting += chunks.join();
    } else if (message.type == MessageType::Video) {
        for (const QByteArray &chunk : chunks)
            m_pictures.append({message.stream, chunk});
        sendPictures();
    } else {
        // A message about a stream, such as its end, has to come after the pictures of the stream.
        const auto isOfStream = [&](const Chunk &chunk) { return chunk.stream == message.stream; };
        if (message.type != MessageType::Audio && std::ranges::any_of(m_pictures, isOfStream))
            finishPictures();
        for (const QByteArray &chunk : chunks)
            m_transport->write(chunk);
    }
}

void Link::sendPictures() {
    while (!m_pictures.isEmpty() && m_transport->isFree())
        m_transport->write(m_pictures.takeFirst().bytes);
}

void Link::finishPictures() {
    for (const Chunk &chunk : std::exchange(m_pictures, {}))
        m_transport->write(chunk.bytes);
}

qsizetype Link::unsent() const {
    qsizetype unsent = m_waiting.size() + m_transport->unsent();
    for (const Chunk &chunk : m_pictures)
        unsent += chunk.bytes.size();
    return unsent;
}

void Link::send(MessageType type, quint32 value) {
    value = qToBigEndian(value);
    send({type, 0, QByteArray(reinterpret_cast<const char *>(&value), sizeof value)});
}

void Link::write(const QByteArray &garbage) {
    finishPictures();
    m_transport->write(garbage);
}

std::optional<Message> Link::take() {
    if (hasEnded())
        return {};
    try {
        while (auto message = next()) {
            if (message->type == MessageType::Aggregate)
                unfold(*message);
            else if (!keepsGoing(*message))
                return message;
        }
        if (m_transport->hasEnded())
            m_reason = m_transport->reason();
    } catch (const ProtocolError &error) {
        m_reason = error.what();
    }
    return {};
}

std::optional<Message> Link::next() {
    for (;;) {
        if (!m_unfolded.isEmpty())
            return m_unfolded.takeFirst();
        if (auto message = m_reader.next())
            return message;
        const QByteArray bytes = m_transport->read();
        if (bytes.isEmpty())
            return {};
        if (m_handshake)
            greet(bytes);
        else
            m_reader.add(bytes);
        acknowledge(bytes.size());
    }
}

void Link::greet(const QByteArray &bytes) {
    m_greeting += bytes;
    const QByteArray answer = m_handshake->advance(m_greeting);
    if (!answer.isEmpty())
        m_transport->write(answer);
    if (!m_handshake->isDone())
        return;
    m_handshake.reset();
    m_reader.add(std::exchange(m_greeting, {}));
    if (!m_waiting.isEmpty())
        m_transport->write(std::exchange(m_waiting, {}));
}

// Some servers stop sending when a whole window has not been acknowledged. So every half window is
// acknowledged.
void Link::acknowledge(qsizetype received) {
    m_received += received;
    if (m_handshake || m_received - m_acknowledged < m_window / 2)
        return;
    m_acknowledged = m_received;
    send(MessageType::Acknowledgement, m_received);
}

bool Link::keepsGoing(const Message &message) {
    if (message.type >= MessageType::Audio)
        return false;
    if (message.body.size() < 4)
        throw ProtocolError("a control message is too short");
    const auto value = qFromBigEndian<quint32>(message.body.constData());
    if (message.type == MessageType::WindowSize) {
        m_window = value;
    } else if (message.type == MessageType::PeerBandwidth && value != m_bandwidth) {
        m_bandwidth = value;
        send(MessageType::WindowSize, value);
    } else if (message.type == MessageType::UserControl && value >> 16 == kPing) {
        QByteArray pong = message.body;
        pong[1] = kPong;
        send({MessageType::UserControl, 0, pong});
    }
    return true;
}

// A server can send many messages of a recorded stream in one aggregate. The first part has the aggregate's
// time, and the times of the others count from there.
void Link::unfold(const Message &aggregate) {
    const QByteArray &body = aggregate.body;
    std::optional<quint32> first;
    for (qsizetype at = 0; body.size() - at >= kPartHeader;) {
        const auto *part = reinterpret_cast<const uchar *>(body.constData()) + at;
        const qsizetype length = part[1] << 16 | part[2] << 8 | part[3];
        const quint32 time = quint32(part[7]) << 24 | part[4] << 16 | part[5] << 8 | part[6];
        if (body.size() - at - kPartHeader < length)
            throw ProtocolError("an aggregate is cut off");
        if (!first)
            first = time;
        const auto type = MessageType(part[0]);
        if (type == MessageType::Audio || type == MessageType::Video || type == MessageType::Data0)
            m_unfolded.append(
                {type, aggregate.time + time - *first, body.mid(at + kPartHeader, length), aggregate.stream});
        at += kPartHeader + length + kPartEnd;
    }
}

} // namespace palvant::rtmp
