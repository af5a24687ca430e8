#include "platform/media/MicrophoneSource.h"

#include "platform/media/Av.h"
#include "platform/media/Devices.h"
#include "platform/media/SoundServer.h"

#include <numbers>

namespace palvant::media {

namespace {

class RealMicrophone final : public MicrophoneSource {
public:
    explicit RealMicrophone(const QByteArray &device)
        : m_input(device, kSpeechRate, 20,
                  [this](const std::vector<qint16> &samples) { emit recorded(samples); }) {}

    bool isOpen() { return m_input.isOpen(); }

private:
    SoundInput m_input;
};

// A tone of 440 Hz.
class TestMicrophone final : public MicrophoneSource {
public:
    TestMicrophone() {
        m_timer.setTimerType(Qt::PreciseTimer);
        connect(&m_timer, &QTimer::timeout, this, [this] {
            const auto end = qint64((steadyTime() - m_start) * kSpeechRate / 1000);
            std::vector<qint16> samples;
            for (; m_count < end; ++m_count)
                samples.push_back(
                    qint16(8000 * std::sin(m_count * 440. * 2 * std::numbers::pi / kSpeechRate)));
            emit recorded(samples);
        });
        m_timer.start(20);
    }

    bool hasNoise() const override { return false; }

private:
    QTimer m_timer;
    const double m_start = steadyTime();
    qint64 m_count = 0;
};

} // namespace

std::unique_ptr<MicrophoneSource> MicrophoneSource::open(const QString &name) {
    if (name.isNull())
        return nullptr;
    if (Devices::instance().kind() == Devices::Kind::Test)
        return std::make_unique<TestMicrophone>();
    auto microphone = std::make_unique<RealMicrophone>(Devices::instance().microphoneId(name));
    return microphone->isOpen() ? std::move(microphone) : nullptr;
}

} // namespace palvant::media
