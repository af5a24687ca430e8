#include "platform/media/Playback.h"

#include "platform/media/Output.h"

namespace palvant::media {

// --- Outside the event thread

Playback::Output::~Output() {
    clear();
}

void Playback::Output::addSound(const QByteArray &message, double moment) {
    sound.add(message, moment);
    if (!std::exchange(m_sounds, true))
        Speaker::instance().add(this);
}

void Playback::Output::addPicture(const QByteArray &message, double moment) {
    pictures.add(message, moment);
    m_worker.wake();
}

void Playback::Output::clear() {
    if (std::exchange(m_sounds, false))
        Speaker::remove(this);
    sound.clear();
    const std::lock_guard lock(m_mutex);
    pictures.clear();
    m_latest = {};
}

void Playback::Output::setImageSize(QSize size) {
    const std::lock_guard lock(m_mutex);
    m_imageSize = size;
}

std::optional<double> Playback::Output::work() {
    constexpr double kLongestSleep = 100; // the sound may change its timing meanwhile
    std::unique_lock lock(m_mutex);
    const QSize size = m_imageSize;
    lock.unlock();
    if (std::optional<Frame> frame = pictures.take(steadyTime())) {
        if (size.isValid())
            frame->prepare(size);
        lock.lock();
        if (!pictures.isCleared()) {
            // If the event thread is busy, only the latest picture waits for it.
            if (!m_latest)
                QMetaObject::invokeMethod(m_playback, &Playback::showLatest, Qt::QueuedConnection);
            m_latest = std::move(frame);
        }
        lock.unlock();
    }
    const double now = steadyTime();
    const std::optional<double> next = pictures.next(now);
    return next ? std::optional(std::min(*next, now + kLongestSleep)) : std::nullopt;
}

Frame Playback::Output::takeLatest() {
    const std::lock_guard lock(m_mutex);
    return std::exchange(m_latest, {}).value_or(Frame());
}

// --- In the event thread

Playback::Playback(QObject *parent) : QObject(parent), m_output(std::make_unique<Output>(this)) {}

Playback::~Playback() = default;

void Playback::showLatest() {
    const Frame frame = m_output->takeLatest();
    if (frame.isNull())
        return;
    m_output->shown.add(1);
    m_frame = frame;
    emit frameDue(m_frame);
}

void Playback::clear() {
    m_output->clear();
    if (!std::exchange(m_frame, {}).isNull())
        emit frameDue({});
}

void Playback::setVolume(double volume) {
    m_volume = std::max(volume, 0.);
    applyVolume();
}

void Playback::setMuted(bool muted) {
    m_isMuted = muted;
    applyVolume();
}

void Playback::applyVolume() {
    m_output->volume = m_isMuted ? 0 : float(m_volume);
}

void Playback::setImageSize(QSize size) {
    m_output->setImageSize(size);
}

} // namespace palvant::media
