#include "platform/media/Speaker.h"

#include "platform/media/AudioDecoder.h"
#include "platform/media/Devices.h"
#include "platform/media/MasterVolume.h"

#include <QAudioDevice>
#include <QAudioSink>
#include <QMediaDevices>

#include <cmath>

namespace palvant::media {

namespace {

constexpr int kChunk = kRate / 50; // pairs in 20 ms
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
    QIODevice::open(ReadOnly | Unbuffered);
    m_timer.setTimerType(Qt::PreciseTimer);
    connect(&m_timer, &QTimer::timeout, this, &Speaker::tick);
    connect(&Devices::instance(), &Devices::changed, this, &Speaker::close);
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

void Speaker::open() {
    QAudioFormat format;
    format.setSampleRate(kRate);
    format.setChannelCount(kChannels);
    format.setSampleFormat(QAudioFormat::Int16);
    m_written = 0;
    m_idle = steadyTime();
    m_next = 0;
    const bool isReal = Devices::instance().kind() == Devices::Kind::Real;
    if (const auto device = isReal ? QMediaDevices::defaultAudioOutput() : QAudioDevice(); !device.isNull()) {
        m_sink = std::make_unique<QAudioSink>(device, format);
        m_sink->setBufferSize(format.bytesForDuration(qint64(kBuffer * 1000)));
        m_sink->start(this);
        if (m_sink->error() != QAudio::NoError && m_sink->error() != QAudio::UnderrunError)
            m_sink = nullptr;
    }
    m_timer.start(m_sink ? 500 : 10);
}

void Speaker::close() {
    m_timer.stop();
    m_sink = nullptr;
    const std::lock_guard lock(m_mutex);
    if (!m_sources.empty() && m_thread.isRunning())
        QMetaObject::invokeMethod(this, &Speaker::wake, Qt::QueuedConnection);
}

// Watches over the device, or plays in its place.
void Speaker::tick() {
    const double now = steadyTime();
    {
        const std::lock_guard lock(m_mutex);
        if (!m_sources.empty())
            m_idle = now;
    }
    if (now > m_idle + kPatience || (m_sink && m_sink->state() == QAudio::StoppedState))
        return close();
    if (m_sink)
        return;
    std::array<qint16, kChunk * kChannels> nobody;
    if (m_next < now - 1000)
        m_next = now;
    while (m_next < now + 20)
        readData(reinterpret_cast<char *>(nobody.data()), sizeof nobody);
}

// The device tells what it has played; its answers are uneven.
void Speaker::measureDelay(double now) {
    const double next = now + std::max(m_written * 1000. / kRate - m_sink->processedUSecs() / 1000., 0.);
    const double difference = next - m_next;
    m_next += std::abs(difference) > 100 ? difference : difference / 50;
}

qint64 Speaker::readData(char *data, qint64 size) {
    const int pairs = int(size / sizeof(qint16)) / kChannels;
    m_mix.assign(std::size_t(pairs) * kChannels, 0);
    const std::lock_guard lock(m_mutex);
    if (m_sink)
        measureDelay(steadyTime());
    for (Source *source : m_sources)
        source->mix(m_mix.data(), pairs, m_next);
    const float volume = MasterVolume::instance().volume();
    auto *out = reinterpret_cast<qint16 *>(data);
    for (float &sample : m_mix) {
        sample = soften(sample * volume);
        *out++ = qint16(std::lround(sample * 32767));
    }
    for (int i = 0; i + kStep <= pairs; i += kStep) {
        float sum = 0;
        for (int j = i * kChannels; j < (i + kStep) * kChannels; ++j)
            sum += m_mix[j];
        m_heard[m_heardEnd++ % kRing] = sum / (kStep * kChannels);
    }
    m_written += pairs;
    m_next += pairs * 1000. / kRate;
    return qint64(pairs) * kChannels * sizeof(qint16);
}

qint64 Speaker::heardAt(double time) const {
    const std::lock_guard lock(m_mutex);
    return m_heardEnd + qint64((time - m_next) * kHeardRate / 1000);
}

void Speaker::readHeard(qint64 first, float *samples, int count) const {
    const std::lock_guard lock(m_mutex);
    for (qint64 at = first; at < first + count; ++at)
        *samples++ = at >= 0 && at < m_heardEnd && at >= m_heardEnd - kRing ? m_heard[at % kRing] : 0;
}

} // namespace palvant::media
