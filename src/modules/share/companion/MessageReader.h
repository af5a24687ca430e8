#pragma once

#include "modules/share/companion/Message.h"

namespace palvant::share {

// Makes messages of what a companion sends, however it is cut on the way.
class MessageReader {
public:
    // The older companion puts a byte before the objects that it sends together: how many bytes they have, at
    // least. The newer one puts the length of each frame before it, in 32 bits.
    enum class Framing { Count, Length };

    explicit MessageReader(Framing framing = Framing::Count) : m_framing(framing) {}

    // What is complete with these bytes, and a notice in place of what can't be read. Throws when nothing
    // more can come of them.
    std::vector<MessagePointer> read(const QByteArray &bytes);

private:
    static constexpr qsizetype longest = 16 << 20;

    // Each takes what it reads off the bytes; false when the rest is still to come.
    bool readCounted(std::vector<MessagePointer> &messages);
    bool readMeasured(std::vector<MessagePointer> &messages);

    Framing m_framing;
    QByteArray m_bytes;
    bool m_isOver = false; // nothing more counts of what was sent together
};

} // namespace palvant::share
