#include "platform/media/Speaker.h"

#include "platform/media/AudioDecoder.h"
#include "platform/media/Devices.h"
#include "platform/media/MasterVolume.h"

#include <QAudioSink>
#include <QMediaDevices>

#include <cmath>

namespace palvant::media {

namespace {

constexpr double kBuffer = 60;     // milliseconds between us and the device
constexpr double kPatience = 5000; // before a device that nobody needs is closed
constexpr int kStep = kRate / Speaker::kHeardRate;
constexpr int kRing = 4 * Speaker::kHeardRate;

// Loud sounds come closer to the limit and never pass it.
float soften(float sample) {
    constexpr float kKnee = 0.8f;
    const float over = std::abs(sample) - kKnee;
    return over <= 0 ? sample : std::copysign(kKnee + (1 - kKnee) * over / (over + 1 - kKnee), sample);
}

Speaker *speaker = nullptr;

} // namespace

Speaker &Speaker::instance() {
    if (!speaker) {
        speaker = new Speaker;
        qAddPostRoutine([] { delete std::exchange(speaker, nullptr); });
    }
    return *speaker;
}

Speaker::Speaker() : m_heard(kRing) {
    m_timer.setTimerType(Qt::PreciseTimer);
    connect(&m_timer, &QTimer::timeout, this, &Speaker::tick);
    connect(&Devices::instance(), &Devices::changed, this, [this] {
        if (device() != m_device)
            close();
    });
    connect(&m_thread, &QThread::finished, this, &Speaker::close, Qt::DirectConnection);
    m_thread.setObjectName("speaker");
    moveToThread(&m_thread);
    m_thread.start(QThread::TimeCriticalPriority);
}

Speaker::~Speaker() {
    m_thread.quit();
    m_thread.wait();
}

void Speaker::add(Source *source) {
    const std::lock_guard lock(m_mutex);
    m_sources.push_back(source);
    QMetaObject::invokeMethod(this, &Speaker::wake, Qt::QueuedConnection);
}

void Speaker::remove(Source *source) {
    const std::lock_guard lock(m_mutex);
    std::erase(m_sources, source);
}

void Speaker::wake() {
    if (!m_timer.isActive())
        open();
}

// The one to play on; null when there is none.
QAudioDevice Speaker::device() const {
    const bool isReal = Devices::instance().kind() == Devices::Kind::Real;
    return isReal ? QMediaDevices::defaultAudioOutput() : QAudioDevice();
}

void Speaker::open() {
    m_written = 0;
    m_idle = steadyTime();
    m_timer.start(10);
    m_device = device();
    if (m_device.isNull())
        return;
    QAudioFormat format;
    format.setSampleRate(kRate);
    format.setChannelCount(kChannels);
    format.setSampleFormat(QAudioFormat::Int16);
    m_sink = std::make_unique<QAudioSink>(m_device, format);
    m_sink->setBufferSize(format.bytesForDuration(qint64(kBuffer * 1000)));
    m_out = m_sink->start();
    if (!m_out)
        m_sink = nullptr;
}

void Speaker::close() {
    m_timer.stop();
    m_sink = nullptr;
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
    if (now > m_idle + kPatience || (m_sink && m_sink->state() == QAudio::StoppedState))
        return close();
    if (m_sink) {
        if (const int pairs = int(m_sink->bytesFree() / sizeof(qint16)) / kChannels / kStep * kStep;
            pairs > 0) {
            mix(pairs);
            m_out->write(reinterpret_cast<const char *>(m_bytes.data()), m_bytes.size() * sizeof(qint16));
        }
    } else if (m_next.time() < now) {
        if (m_next.time() < now - 500)
            m_next.measure(now);
        mix(int(now - m_next.time() + 20) * kRate / 1000);
    }
}

void Speaker::mix(int pairs) {
    m_mix.assign(std::size_t(pairs) * kChannels, 0);
    const std::lock_guard lock(m_mutex);
    if (m_sink) {
        const double waiting = m_written * 1000. / kRate - m_sink->processedUSecs() / 1000.;
        m_next.measure(steadyTime() + std::max(waiting, 0.));
    }
    for (Source *source : m_sources)
        source->mix(m_mix.data(), pairs, m_next.time());
    const float volume = MasterVolume::instance().volume();
    m_bytes.clear();
    for (float &sample : m_mix) {
        sample = soften(sample * volume);
        m_bytes.push_back(qint16(std::lround(sample * 32767)));
    }
    for (int i = 0; i + kStep <= pairs; i += kStep) {
        float sum = 0;
        for (int j = i * kChannels; j < (i + kStep) * kChannels; ++j)
            sum += m_mix[j];
        m_heard[m_heardEnd++ % kRing] = sum / (kStep * kChannels);
    }
    m_written += pairs;
    m_next.advance(pairs * 1000. / kRate);
}

qint64 Speaker::heardAt(double time) const {
    const std::lock_guard lock(m_mutex);
    return m_heardEnd + qint64((time - m_next.time()) * kHeardRate / 1000);
}

void Speaker::readHeard(qint64 first, float *samples, int count) const {
    const std::lock_guard lock(m_mutex);
    for (qint64 at = first; at < first + count; ++at)
        *samples++ = at >= 0 && at < m_heardEnd && at >= m_heardEnd - kRing ? m_heard[at % kRing] : 0;
}

} // namespace palvant::media
