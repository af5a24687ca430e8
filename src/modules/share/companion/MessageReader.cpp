/*
 * Cuts the companion's byte stream into messages. Bytes collect in m_bytes, since a read may end
 * in the middle of a message, and the method for the chosen framing is repeated until it returns
 * false. Damage to a single message becomes a notice, while an impossible length or endless data
 * throws, upon which the bridge disconnects.
 */
#include "modules/share/companion/MessageReader.h"

#include "lib/log/Errors.h"

#include <QtEndian>

namespace palvant::share {

static constexpr char objectMark = 0x0a;

std::vector<MessagePointer> MessageReader::read(const QByteArray &bytes) {
    m_bytes += bytes;
    std::vector<MessagePointer> messages;
    while (m_framing == Framing::Count ? readCounted(messages) : readMeasured(messages)) {
    }
    if (m_bytes.size() > longest)
        throw ArgumentError("The companion sends no end of a message");
    return messages;
}

// An object begins with the mark, which is the number 10 and so can also be a count. But no object has a
// second mark right behind the first one. So two marks are a count of ten bytes and the beginning of an
// object.
bool MessageReader::readCounted(std::vector<MessagePointer> &messages) {
    if (m_bytes.size() < 2)
        return false;
    // 0a 0a is a count of ten and a mark, 14 0a is a count of twenty, and 0a 0b begins an object
    // without a count.
    const bool isCount = m_bytes[0] != objectMark || m_bytes[1] == objectMark;
    // From 128 up, the count is negative as a qint8 and nothing is waited for; an incomplete
    // object then ends in EarlyEnd.
    if (isCount && m_bytes.size() - 1 < qint8(m_bytes[0]))
        return false;
    try {
        QByteArrayView rest = QByteArrayView(m_bytes).sliced(isCount);
        const auto object = amf::takeObject3(rest);
        if (!object)
            throw amf::DecodeError("no object");
        const MessagePointer message = Message::from(*object);
        // After an unknown object, those without a count are skipped too, until a known one with a
        // count arrives.
        m_skipsRest = !message || (m_skipsRest && !isCount);
        if (!m_skipsRest)
            messages.push_back(message);
        m_bytes.remove(0, m_bytes.size() - rest.size());
        return true;
    } catch (const amf::EarlyEnd &) {
        // Nothing has been removed yet, so the next read tries again from the same byte.
        return false;
    } catch (const amf::DecodeError &) {
        // Where the next object begins can't be told any more, so the rest is dropped.
        m_bytes.clear();
        messages.push_back(Notice::of(Notice::DESERIALIZE_ERROR));
        return false;
    }
}

bool MessageReader::readMeasured(std::vector<MessagePointer> &messages) {
    constexpr qsizetype head = sizeof(qint32);
    if (m_bytes.size() < head)
        return false;
    const qsizetype length = qFromBigEndian<qint32>(m_bytes.constData());
    if (length <= 0 || length > longest)
        throw ArgumentError("The companion sends a message of an impossible length");
    if (m_bytes.size() < head + length)
        return false;
    // The frame is taken out before it is decoded, so damage inside it can't shift the next one.
    const QByteArray frame = m_bytes.sliced(head, length);
    m_bytes.remove(0, head + length);
    const std::size_t before = messages.size();
    try {
        for (QByteArrayView rest(frame); !rest.isEmpty();) {
            const auto object = amf::takeObject3(rest);
            MessagePointer message = object ? Message::from(*object) : nullptr;
            // Only the first object of a frame may be unknown. It becomes a plain message whose
            // uid is empty unless the object brings one.
            if (object && !message && messages.size() == before) {
                message = std::make_shared<Message>();
                message->uid = "";
                message->read(object->members);
            }
            if (!message)
                break;
            messages.push_back(message);
        }
    } catch (const amf::DecodeError &) {
        if (messages.size() == before)
            messages.push_back(Notice::of(Notice::DESERIALIZE_ERROR));
    }
    return true;
}

} // namespace palvant::share
