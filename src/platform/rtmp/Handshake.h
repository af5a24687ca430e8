#pragma once

#include <QByteArray>

namespace palvant::rtmp {

// The greeting. Each end sends a version and a block of bytes, and then sends the block of the other end
// back. Servers that use digests send back something else, so the block that comes back is not checked.
class Handshake {
public:
    enum class Side { Client, Server };

    explicit Handshake(Side side);

    QByteArray greeting() const; // the client sends this first
    // Removes the bytes of the greeting from the beginning of the input, and returns what has to be sent now.
    QByteArray advance(QByteArray &input);
    bool isDone() const { return m_step == Step::Done; }

private:
    enum class Step { Greeting, Echo, Done };

    const Side m_side;
    Step m_step = Step::Greeting;
};

} // namespace palvant::rtmp
