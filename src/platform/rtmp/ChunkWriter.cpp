#include "platform/rtmp/ChunkWriter.h"

#include <QtEndian>

namespace palvant::rtmp {

static constexpr quint32 kExtended = 0xffffff; // means that the time is too large, and follows the header
static constexpr quint32 kTwoByteIds = 64;
static constexpr quint32 kThreeByteIds = 320;

template<class Number>
static void append(QByteArray &bytes, Number number, int count = sizeof(Number)) {
    const Number big = qToBigEndian(number);
    bytes.append(reinterpret_cast<const char *>(&big) + sizeof(Number) - count, count);
}

// Every stream has five chunk streams of its own, because some servers recognise the stream by them.
static quint32 chunkStreamOf(const Message &message) {
    if (message.stream == 0)
        return message.type < MessageType::Audio ? 2 : 3;
    const quint32 first = 4 + (message.stream - 1) % 10000 * 5;
    switch (message.type) {
    case MessageType::Audio:
        return first;
    case MessageType::Video:
        return first + 2;
    default:
        return first + 4;
    }
}

static void appendBasicHeader(QByteArray &bytes, int kind, quint32 id) {
    if (id < kTwoByteIds) {
        bytes.append(char(kind << 6 | id));
    } else if (id < kThreeByteIds) {
        bytes.append(char(kind << 6));
        bytes.append(char(id - kTwoByteIds));
    } else {
        bytes.append(char(kind << 6 | 1));
        bytes.append(char(id - kTwoByteIds));
        bytes.append(char((id - kTwoByteIds) >> 8));
    }
}

QByteArrayList ChunkWriter::write(const Message &message) {
    const quint32 id = chunkStreamOf(message);
    const qsizetype length = message.body.size();
    const auto latest = m_latest.find(id);
    int kind = 0;
    quint32 time = message.time;
    if (latest != m_latest.end() && latest->second.stream == message.stream && latest->second.time <= time) {
        time -= latest->second.time;
        kind = latest->second.length == length && latest->second.type == message.type ? 2 : 1;
    }
    m_latest[id] = {message.time, message.stream, length, message.type};

    QByteArrayList chunks;
    QByteArray bytes;
    bytes.reserve(18 + std::min<qsizetype>(m_chunkSize, length));
    appendBasicHeader(bytes, kind, id);
    append(bytes, std::min(time, kExtended), 3);
    if (kind < 2) {
        append(bytes, quint32(length), 3);
        append(bytes, quint8(message.type));
    }
    if (kind < 1)
        append(bytes, qbswap(message.stream)); // only this number begins with its lowest byte
    for (qsizetype at = 0;;) {
        if (time >= kExtended)
            append(bytes, time);
        bytes.append(message.body.constData() + at, std::min<qsizetype>(m_chunkSize, length - at));
        chunks.append(std::exchange(bytes, {}));
        at += m_chunkSize;
        if (at >= length)
            break;
        bytes.reserve(7 + std::min<qsizetype>(m_chunkSize, length - at));
        appendBasicHeader(bytes, 3, id);
    }
    if (message.type == MessageType::ChunkSize)
        m_chunkSize = qFromBigEndian<quint32>(message.body.constData());
    return chunks;
}

} // namespace palvant::rtmp
