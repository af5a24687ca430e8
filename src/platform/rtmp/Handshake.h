#pragma once

#include <QByteArray>

namespace palvant::rtmp {

// The greeting: each end sends a version and a block of bytes, and the other's block back.
// Servers that use digests send back something else, so nobody looks at it.
class Handshake {
public:
    enum class Side { Client, Server };

    explicit Handshake(Side side);

    QByteArray greeting() const; // the client begins with it
    // Takes the greeting's bytes from the front of what has come, and gives what to send in return.
    QByteArray advance(QByteArray &input);
    bool isDone() const { return m_step == Step::Done; }

private:
    enum class Step { Greeting, Echo, Done };

    const Side m_side;
    Step m_step = Step::Greeting;
};

} // namespace palvant::rtmp
