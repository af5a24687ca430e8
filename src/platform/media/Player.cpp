#include "platform/media/Player.h"

#include "platform/media/Meter.h"
#include "platform/media/PictureTrack.h"
#include "platform/media/SoundTrack.h"
#include "platform/media/Speaker.h"
#include "platform/media/Worker.h"
#include "platform/rtmp/Stream.h"

namespace palvant::media {

// What happens outside the event thread: the speaker asks for sound, and a worker decodes pictures.
class Player::Playback final : public Speaker::Source {
public:
    explicit Playback(Player *player) : m_player(player) {}
    ~Playback();

    Timeline timeline;
    SoundTrack sound{timeline};
    PictureTrack pictures{timeline};
    std::atomic<float> volume = 1;
    Meter audio;
    Meter video;
    Meter shown;

    void addSound(const rtmp::Message &message);
    void addPicture(const rtmp::Message &message);
    void clear();
    Frame takeLatest();
    void setImageSize(QSize size);

private:
    void mix(float *samples, int pairs, double time) override { sound.mix(samples, pairs, time, volume); }
    std::optional<double> work();

    Player *const m_player;
    bool m_sounds = false;

    std::mutex m_mutex;
    int m_turn = 0; // goes on when all is cleared: no picture of the past may follow
    QSize m_imageSize;
    std::optional<Frame> m_latest; // on its way to the event thread

    Worker m_worker{[this] { return work(); }};
};

Player::Playback::~Playback() {
    clear();
}

void Player::Playback::addSound(const rtmp::Message &message) {
    audio.add(message.body.size());
    sound.add(message.body, message.time);
    if (!std::exchange(m_sounds, true))
        Speaker::instance().add(this);
}

void Player::Playback::addPicture(const rtmp::Message &message) {
    video.add(message.body.size());
    pictures.add(message.body, message.time);
    m_worker.wake();
}

void Player::Playback::clear() {
    if (std::exchange(m_sounds, false))
        Speaker::instance().remove(this);
    sound.clear();
    pictures.clear();
    const std::lock_guard lock(m_mutex);
    ++m_turn;
    m_latest = {};
}

void Player::Playback::setImageSize(QSize size) {
    const std::lock_guard lock(m_mutex);
    m_imageSize = size;
}

std::optional<double> Player::Playback::work() {
    constexpr double kLongestSleep = 100; // meanwhile the sound may go another way
    std::unique_lock lock(m_mutex);
    const int turn = m_turn;
    const QSize size = m_imageSize;
    lock.unlock();
    if (std::optional<Frame> frame = pictures.take(steadyTime())) {
        if (size.isValid())
            frame->prepare(size);
        lock.lock();
        if (turn == m_turn) {
            // Where the event thread is busy, only the latest picture waits for it.
            if (!m_latest)
                QMetaObject::invokeMethod(m_player, &Player::showLatest, Qt::QueuedConnection);
            m_latest = std::move(frame);
        }
        lock.unlock();
    }
    const double now = steadyTime();
    const std::optional<double> next = pictures.next(now);
    return next ? std::optional(std::min(*next, now + kLongestSleep)) : std::nullopt;
}

Frame Player::Playback::takeLatest() {
    const std::lock_guard lock(m_mutex);
    return std::exchange(m_latest, {}).value_or(Frame());
}

Player::Player(rtmp::Stream *stream, QObject *parent)
    : QObject(parent), m_stream(stream), m_playback(std::make_unique<Playback>(this)) {
    connect(stream, &rtmp::Stream::received, this, &Player::take);
    connect(stream, &rtmp::Stream::ended, this, &Player::clear);
    connect(stream, &rtmp::Stream::reported, this, [this](const rtmp::Status &status) {
        if (status.code == "NetStream.Play.UnpublishNotify" || status.code == "NetStream.Seek.Notify")
            clear();
    });
}

Player::~Player() = default;

void Player::take(const rtmp::Message &message) {
    if (message.type == rtmp::MessageType::Video) {
        m_playback->addPicture(message);
    } else {
        m_playback->sound.setBufferTime(m_stream->bufferTime() * 1000);
        m_playback->addSound(message);
    }
}

void Player::showLatest() {
    const Frame frame = m_playback->takeLatest();
    if (frame.isNull())
        return;
    m_playback->shown.add(1);
    m_frame = frame;
    emit frameDue(m_frame);
}

void Player::clear() {
    m_playback->clear();
    if (!std::exchange(m_frame, {}).isNull())
        emit frameDue({});
}

void Player::setVolume(double volume) {
    m_volume = std::max(volume, 0.);
    applyVolume();
}

void Player::setMuted(bool muted) {
    m_isMuted = muted;
    applyVolume();
}

void Player::applyVolume() {
    m_playback->volume = m_isMuted ? 0 : float(m_volume);
}

void Player::setImageSize(QSize size) {
    m_playback->setImageSize(size);
}

double Player::time() const {
    const double latest = m_stream->time();
    return std::min(m_playback->timeline.moment(steadyTime()).value_or(latest), latest) / 1000;
}

int Player::videoCodec() const {
    return int(m_playback->pictures.state().codec);
}

Player::Statistics Player::statistics() const {
    const SoundTrack::State sound = m_playback->sound.state();
    const PictureTrack::State pictures = m_playback->pictures.state();
    const rtmp::Stream::Bytes &bytes = m_stream->bytes();
    Statistics statistics;
    statistics.audio = {double(sound.bytes), std::max(sound.end - sound.moment, 0.) / 1000,
                        double(bytes.audio), m_playback->audio.perSecond()};
    statistics.video = {double(pictures.bytes), pictures.length / 1000, double(bytes.video),
                        m_playback->video.perSecond()};
    statistics.data.bytes = bytes.data;
    statistics.framesPerSecond = m_playback->shown.perSecond();
    if (const auto heard = m_playback->timeline.moment(steadyTime()))
        statistics.delay = std::max(sound.end - *heard, 0.) / 1000;
    statistics.droppedFrames = pictures.dropped;
    return statistics;
}

} // namespace palvant::media
