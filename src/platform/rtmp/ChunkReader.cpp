#include "platform/rtmp/ChunkReader.h"

#include "platform/rtmp/ProtocolError.h"

#include <QtEndian>

namespace palvant::rtmp {

static constexpr qsizetype kGreatestUnfinished = 2 * Message::kGreatestLength;
static constexpr quint32 kExtended = 0xffffff; // means that the time is too large, and follows the header
static constexpr std::array kHeaderSizes{11, 7, 3, 0};

static quint32 read24(const uchar *bytes) {
    return bytes[0] << 16 | bytes[1] << 8 | bytes[2];
}

void ChunkReader::add(const QByteArray &bytes) {
    m_input = m_position == m_input.size() ? bytes : m_input.mid(m_position) + bytes;
    m_position = 0;
}

std::optional<Message> ChunkReader::next() {
    while (m_current || readHeader()) {
        const qsizetype count = std::min<qsizetype>(m_left, m_input.size() - m_position);
        m_current->body.append(m_input.constData() + m_position, count);
        m_position += count;
        m_left -= count;
        m_unfinished += count;
        if (m_unfinished > kGreatestUnfinished)
            throw ProtocolError("too many unfinished messages");
        if (m_left > 0)
            return {};
        if (auto message = finish())
            return message;
    }
    return {};
}

// Reads the next header. Returns false, and reads nothing, while a part of the header is missing.
bool ChunkReader::readHeader() {
    const auto *const begin = reinterpret_cast<const uchar *>(m_input.constData());
    const uchar *at = begin + m_position;
    const uchar *const end = begin + m_input.size();

    if (at == end)
        return false;
    const int kind = *at >> 6;
    quint32 id = *at++ & 0x3f;
    const int idSize = id < 2 ? id + 1 : 0;
    if (end - at < idSize + kHeaderSizes[kind])
        return false;
    if (idSize > 0)
        id = 64 + at[0] + (idSize == 2 ? at[1] << 8 : 0);
    at += idSize;

    const auto known = m_streams.find(id);
    // Some programs leave out the message stream even in the first header. The length can't be left out
    // there.
    if (known == m_streams.end() && kind > 1)
        throw ProtocolError("a chunk continues what never began");
    Header header = known != m_streams.end() ? known->second.header : Header();
    quint32 time = header.step;
    if (kind < 3) {
        time = read24(at);
        if (kind < 2) {
            header.length = read24(at + 3);
            header.type = MessageType(at[6]);
        }
        if (kind < 1)
            header.stream = qFromLittleEndian<quint32>(at + 7);
        at += kHeaderSizes[kind];
        header.extendedTime.reset();
    }
    if (time == kExtended || header.extendedTime) {
        // Most programs repeat the extended time in the chunks that continue a message, some don't.
        const quint32 expected = qToBigEndian(header.extendedTime.value_or(0));
        const qsizetype count = std::min<qsizetype>(end - at, sizeof expected);
        const bool isThere =
            kind < 3 || std::equal(at, at + count, reinterpret_cast<const uchar *>(&expected));
        if (isThere && count < qsizetype(sizeof expected))
            return false;
        if (kind < 3)
            header.extendedTime = time = qFromBigEndian<quint32>(at);
        if (isThere)
            at += sizeof expected;
    }

    m_position = at - begin;
    m_current = &m_streams[id];
    if (kind < 3 || !m_current->underWay) {
        drop(*m_current);
        // A message without a header repeats the step of the message before. If that one had a full header,
        // programs disagree: the step is its whole time, or 0. It is read as 0 here, since messages of the
        // same time are common.
        header.step = kind == 0 ? 0 : time;
        header.time = kind == 0 ? time : header.time + time;
        m_current->header = header;
        m_current->underWay = true;
    }
    m_left = std::min<quint32>(m_chunkSize, header.length - m_current->body.size());
    return true;
}

// Called at the end of a chunk. Returns the message if it is complete.
std::optional<Message> ChunkReader::finish() {
    ChunkStream &stream = *std::exchange(m_current, nullptr);
    if (stream.body.size() < stream.header.length)
        return {};
    const Message message{stream.header.type, stream.header.time, stream.body, stream.header.stream};
    drop(stream);
    if (message.type != MessageType::ChunkSize && message.type != MessageType::Abort)
        return message;
    obey(message);
    return {};
}

void ChunkReader::obey(const Message &message) {
    if (message.body.size() < 4)
        throw ProtocolError("a control message is too short");
    const auto value = qFromBigEndian<quint32>(message.body.constData());
    if (message.type == MessageType::Abort) {
        if (const auto aborted = m_streams.find(value); aborted != m_streams.end())
            drop(aborted->second);
    } else if (value == 0 || value > INT_MAX) {
        throw ProtocolError("an impossible chunk size");
    } else {
        m_chunkSize = value;
    }
}

void ChunkReader::drop(ChunkStream &stream) {
    m_unfinished -= stream.body.size();
    stream.body = {};
    stream.underWay = false;
}

} // namespace palvant::rtmp
