#include "platform/rtmp/Handshake.h"

#include "platform/rtmp/ProtocolError.h"

#include <QRandomGenerator>

namespace palvant::rtmp {

static constexpr char kVersion = 3;
static constexpr qsizetype kBlockSize = 1536;
static constexpr qsizetype kBlockHead = 8; // a time, and four zeros, which mean that there are no digests

Handshake::Handshake(Side side) : m_side(side) {}

QByteArray Handshake::greeting() const {
    std::array<quint32, (kBlockSize - kBlockHead) / sizeof(quint32)> noise;
    QRandomGenerator::global()->fillRange(noise.data(), noise.size());
    return QByteArray(1, kVersion) + QByteArray(kBlockHead, 0) +
           QByteArray(reinterpret_cast<const char *>(noise.data()), sizeof noise);
}

QByteArray Handshake::advance(QByteArray &input) {
    QByteArray answer;
    if (m_step == Step::Greeting) {
        if (!input.isEmpty() && input.front() != kVersion)
            throw ProtocolError("the other end speaks another protocol");
        if (input.size() <= kBlockSize)
            return {};
        if (m_side == Side::Server)
            answer = greeting();
        answer += input.mid(1, kBlockSize);
        input.remove(0, 1 + kBlockSize);
        m_step = Step::Echo;
    }
    if (m_step == Step::Echo && input.size() >= kBlockSize) {
        input.remove(0, kBlockSize);
        m_step = Step::Done;
    }
    return answer;
}

} // namespace palvant::rtmp
