#pragma once

#include "modules/share/companion/Message.h"

namespace palvant::share {

// Reads the messages that a companion sends. The bytes may come in any pieces.
class MessageReader {
public:
    // The older companion sends objects in groups. The byte before a group says how many bytes follow at
    // least. The newer companion sends the length of each frame before it, in 32 bits.
    enum class Framing { Count, Length };

    explicit MessageReader(Framing framing = Framing::Count) : m_framing(framing) {}

    // Returns the messages that are complete with these bytes, and a notice in place of one that can't be
    // read. Throws if the connection can't be read any more.
    std::vector<MessagePointer> read(const QByteArray &bytes);

private:
    static constexpr qsizetype longest = 16 << 20;

    // Both remove what they have read from m_bytes, and return false if they have to wait for more bytes.
    bool readCounted(std::vector<MessagePointer> &messages);
    bool readMeasured(std::vector<MessagePointer> &messages);

    Framing m_framing;
    QByteArray m_bytes;
    bool m_skipsRest = false; // an unknown object has come, so the rest of its group is ignored
};

} // namespace palvant::share
