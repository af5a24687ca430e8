#include "platform/media/Speaker.h"

#include "platform/media/AudioDecoder.h"
#include "platform/media/Devices.h"
#include "platform/media/MasterVolume.h"
#include "platform/media/SoundServer.h"

#include <cmath>

namespace palvant::media {

namespace {

constexpr int kBuffer = 40;      // so many milliseconds of sound wait for the device at least
constexpr int kMostBuffer = 160; // and at most, on a computer that is too busy to bring it in time
constexpr int kBufferStep = 40;
constexpr double kCalm = 30'000;     // without a gap, before less sound waits again
constexpr double kPatience = 5000;   // before a device that nobody needs is closed
constexpr double kPause = 2000;      // before a device that can't be opened, or has gone, is tried again
constexpr double kStandstill = 3000; // a device that takes no sound for so long has gone; some begin late
constexpr int kStep = kRate / Speaker::kMixedRate;
constexpr int kRing = 4 * Speaker::kMixedRate;

// Makes loud sounds quieter, so that they never pass the limit.
float soften(float sample) {
    constexpr float kKnee = 0.8f;
    const float over = std::abs(sample) - kKnee;
    return over <= 0 ? sample : std::copysign(kKnee + (1 - kKnee) * over / (over + 1 - kKnee), sample);
}

Speaker *speaker = nullptr;

} // namespace

Speaker &Speaker::instance() {
    static std::mutex mutex; // the microphone's thread also asks for the speaker, and may be the first
    const std::lock_guard lock(mutex);
    if (!speaker) {
        speaker = new Speaker;
        qAddPostRoutine([] { delete std::exchange(speaker, nullptr); });
    }
    return *speaker;
}

Speaker::Speaker() : m_latest(kRing) {
    m_timer.setTimerType(Qt::PreciseTimer);
    connect(&m_timer, &QTimer::timeout, this, &Speaker::tick);
    connect(&m_thread, &QThread::finished, this, &Speaker::close, Qt::DirectConnection);
    m_thread.setObjectName("speaker");
    moveToThread(&m_thread);
    m_thread.start(QThread::TimeCriticalPriority);
}

Speaker::~Speaker() {
    m_thread.requestInterruption();
    m_thread.quit();
    m_thread.wait();
}

void Speaker::add(Source *source) {
    const std::lock_guard lock(m_mutex);
    m_sources.push_back(source);
    QMetaObject::invokeMethod(this, &Speaker::wake, Qt::QueuedConnection);
}

void Speaker::remove(Source *source) {
    if (!speaker)
        return;
    const std::lock_guard lock(speaker->m_mutex);
    std::erase(speaker->m_sources, source);
}

void Speaker::wake() {
    if (m_timer.isActive())
        return;
    m_tried = 0;
    m_idle = steadyTime();
    m_timer.start(10);
}

void Speaker::close() {
    m_timer.stop();
    m_device = nullptr;
    const std::lock_guard lock(m_mutex);
    if (!m_sources.empty() && m_thread.isRunning())
        QMetaObject::invokeMethod(this, &Speaker::wake, Qt::QueuedConnection);
}

void Speaker::tick() {
    const double now = steadyTime();
    {
        const std::lock_guard lock(m_mutex);
        if (!m_sources.empty())
            m_idle = now;
    }
    if (now > m_idle + kPatience)
        return close();
    open(now);
    if (m_device) {
        adapt(now);
        if (const int pairs = m_device->room() / kChannels / kStep * kStep; pairs > 0) {
            mix(pairs);
            m_device->write(m_samples);
            m_written = now;
        } else if (now > m_written + kStandstill) {
            m_device = nullptr; // some servers end a stream without telling
        }
    } else if (m_next.time() < now) {
        if (m_next.time() < now - 500)
            m_next.measure(now);
        mix(int(now - m_next.time() + 20) * kRate / 1000);
    }
}

// Opens the device, unless it is open. It may go at any time, and come back.
void Speaker::open(double now) {
    const bool isReal = Devices::instance().kind() == Devices::Kind::Real;
    if (m_device && (!isReal || !m_device->isOpen()))
        m_device = nullptr;
    if (m_device || !isReal || (m_tried > 0 && now < m_tried + kPause))
        return;
    m_buffer = kBuffer;
    m_device = std::make_unique<SoundOutput>(kRate, kChannels, m_buffer);
    if (!m_device->isOpen())
        m_device = nullptr;
    m_tried = m_written = steadyTime(); // not `now`: opening may have taken a while
}

// If this thread gets the processor too late, the device runs out of sound. A longer buffer prevents that.
void Speaker::adapt(double now) {
    const bool hasGap = m_device->takeGap();
    if (!hasGap && now < m_adapted + kCalm)
        return;
    m_adapted = now;
    const int buffer = std::clamp(m_buffer + (hasGap ? kBufferStep : -kBufferStep), kBuffer, kMostBuffer);
    if (std::exchange(m_buffer, buffer) != buffer)
        m_device->setBuffer(buffer);
}

void Speaker::mix(int pairs) {
    m_mix.assign(std::size_t(pairs) * kChannels, 0);
    const std::lock_guard lock(m_mutex);
    if (m_device)
        m_next.measure(steadyTime() + m_device->delay());
    for (Source *source : m_sources)
        source->mix(m_mix.data(), pairs, m_next.time());
    const float volume = MasterVolume::instance().volume();
    m_samples.clear();
    for (float &sample : m_mix) {
        sample = soften(sample * volume);
        m_samples.push_back(qint16(std::lround(sample * 32767)));
    }
    for (int i = 0; i + kStep <= pairs; i += kStep) {
        float sum = 0;
        for (int j = i * kChannels; j < (i + kStep) * kChannels; ++j)
            sum += m_mix[j];
        m_latest[m_mixed++ % kRing] = sum / (kStep * kChannels);
    }
    m_next.advance(pairs * 1000. / kRate);
}

qint64 Speaker::mixed() const {
    const std::lock_guard lock(m_mutex);
    return m_mixed;
}

std::vector<float> Speaker::mixedSince(qint64 &sample) const {
    const std::lock_guard lock(m_mutex);
    std::vector<float> samples;
    for (sample = std::max({sample, m_mixed - kRing, qint64(0)}); sample < m_mixed; ++sample)
        samples.push_back(m_latest[sample % kRing]);
    return samples;
}

} // namespace palvant::media
