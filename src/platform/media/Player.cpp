#include "platform/media/Player.h"

#include "platform/rtmp/Stream.h"

namespace palvant::media {

Player::Player(rtmp::Stream *stream, QObject *parent) : QObject(parent), m_stream(stream) {}

Player::~Player() = default;

void Player::setVolume(double volume) {
    m_volume = volume;
}

void Player::setMuted(bool muted) {
    m_muted = muted;
}

double Player::time() const {
    return m_stream->time() / 1000.;
}

int Player::videoCodec() const {
    return 0;
}

Player::Statistics Player::statistics() const {
    return {};
}

} // namespace palvant::media
