#include "platform/media/Player.h"

#include "platform/media/Output.h"
#include "platform/rtmp/Stream.h"

namespace palvant::media {

class Player::Meters {
public:
    Meter audio;
    Meter video;
};

Player::Player(rtmp::Stream *stream, QObject *parent)
    : Playback(parent), m_stream(stream), m_meters(std::make_unique<Meters>()) {
    connect(stream, &rtmp::Stream::received, this, &Player::handle);
    connect(stream, &rtmp::Stream::ended, this, &Player::begin);
    connect(stream, &rtmp::Stream::reported, this, [this](const rtmp::Status &status) {
        if (status.code == "NetStream.Play.UnpublishNotify" || status.code == "NetStream.Seek.Notify")
            begin();
    });
}

Player::~Player() = default;

// Forgets the stream, since another one may follow.
void Player::begin() {
    clear();
    m_first = {};
}

void Player::handle(const rtmp::Message &message) {
    const bool isVideo = message.type == rtmp::MessageType::Video;
    // A message with the settings of a codec has no time of its own.
    if (!(isVideo ? VideoDecoder::isSettings(message.body) : AudioDecoder::isSettings(message.body)))
        m_first = m_first.value_or(message.time);
    if (isVideo) {
        m_meters->video.add(message.body.size());
        m_output->addPicture(message.body, message.time);
    } else {
        m_meters->audio.add(message.body.size());
        m_output->sound.setBufferTime(m_stream->bufferTime() * 1000);
        m_output->addSound(message.body, message.time);
    }
}

double Player::time() const {
    const double latest = m_stream->time();
    return std::min(m_output->timeline.moment(steadyTime()).value_or(latest), latest) / 1000;
}

double Player::played() const {
    return m_first ? std::max(time() - *m_first / 1000., 0.) : 0;
}

int Player::videoCodec() const {
    return int(m_output->pictures.state().codec);
}

Player::Statistics Player::statistics() const {
    const SoundTrack::State sound = m_output->sound.state();
    const PictureTrack::State pictures = m_output->pictures.state();
    const rtmp::Stream::Bytes &bytes = m_stream->bytes();
    Statistics statistics;
    statistics.audio = {double(sound.bytes), std::max(sound.end - sound.moment, 0.) / 1000,
                        double(bytes.audio), m_meters->audio.perSecond()};
    statistics.video = {double(pictures.bytes), pictures.length / 1000, double(bytes.video),
                        m_meters->video.perSecond()};
    statistics.data.bytes = bytes.data;
    statistics.framesPerSecond = m_output->shown.perSecond();
    if (const auto heard = m_output->timeline.moment(steadyTime()))
        statistics.delay = std::max(sound.end - *heard, 0.) / 1000;
    statistics.droppedFrames = pictures.dropped;
    return statistics;
}

} // namespace palvant::media
