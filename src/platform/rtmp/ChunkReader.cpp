#include "platform/rtmp/ChunkReader.h"

#include "platform/rtmp/ProtocolError.h"

#include <QtEndian>

namespace palvant::rtmp {

static constexpr quint32 kGreatestMessage = 8 << 20;
static constexpr qsizetype kGreatestUnfinished = 2 * kGreatestMessage;
static constexpr quint32 kExtended = 0xffffff; // the time does not fit and follows the header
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
        m_current->message.body.append(m_input.constData() + m_position, count);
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

// Takes a header only when all of it is there.
bool ChunkReader::readHeader() {
    const auto *at = reinterpret_cast<const uchar *>(m_input.constData()) + m_position;
    const auto *const end = reinterpret_cast<const uchar *>(m_input.constData()) + m_input.size();
    const auto has = [&](qsizetype count) { return end - at >= count; };

    if (!has(1))
        return false;
    const int kind = *at >> 6;
    quint32 id = *at++ & 0x3f;
    if (id < 2) {
        const int more = id + 1;
        if (!has(more))
            return false;
        id = 64 + at[0] + (more == 2 ? at[1] << 8 : 0);
        at += more;
    }
    if (!has(kHeaderSizes[kind]))
        return false;

    const auto known = m_streams.find(id);
    // Some begin with a header that leaves out the stream; one that leaves out the length says nothing.
    if (known == m_streams.end() && kind > 1)
        throw ProtocolError("a chunk continues what never began");
    ChunkStream next;
    if (known != m_streams.end()) {
        next.message.type = known->second.message.type;
        next.message.time = known->second.message.time;
        next.message.stream = known->second.message.stream;
        next.length = known->second.length;
        next.delta = known->second.delta;
        next.extendedTime = known->second.extendedTime;
    }
    quint32 time = next.delta;
    if (kind < 3) {
        time = read24(at);
        if (kind < 2) {
            next.length = read24(at + 3);
            next.message.type = MessageType(at[6]);
        }
        if (kind < 1)
            next.message.stream = qFromLittleEndian<quint32>(at + 7);
        at += kHeaderSizes[kind];
        next.extendedTime.reset();
        if (time == kExtended) {
            if (!has(4))
                return false;
            next.extendedTime = time = qFromBigEndian<quint32>(at);
            at += 4;
        }
    } else if (next.extendedTime) {
        // Most repeat the extended time here, some don't.
        if (!has(4))
            return false;
        if (qFromBigEndian<quint32>(at) == *next.extendedTime)
            at += 4;
    }
    if (next.length > kGreatestMessage)
        throw ProtocolError("a message is too long");

    m_position = reinterpret_cast<const char *>(at) - m_input.constData();
    ChunkStream &stream = known != m_streams.end() ? known->second : m_streams[id];
    if (kind < 3 || !stream.underWay) {
        drop(stream);
        // Ends disagree on what repeats after a full header, the time or no step at all. Messages of the same
        // time are common, those of the double time aren't.
        next.delta = kind == 0 ? 0 : time;
        next.message.time = kind == 0 ? time : next.message.time + time;
        next.underWay = true;
        stream = std::move(next);
    }
    m_current = &stream;
    m_left = std::min<quint32>(m_chunkSize, stream.length - stream.message.body.size());
    return true;
}

// The end of a chunk: gives its message when that is complete.
std::optional<Message> ChunkReader::finish() {
    ChunkStream &stream = *std::exchange(m_current, nullptr);
    if (stream.message.body.size() < stream.length)
        return {};
    Message message = stream.message;
    drop(stream);
    if (message.type != MessageType::ChunkSize && message.type != MessageType::Abort)
        return message;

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
    return {};
}

void ChunkReader::drop(ChunkStream &stream) {
    m_unfinished -= stream.message.body.size();
    stream.message.body = {};
    stream.underWay = false;
}

} // namespace palvant::rtmp
