#include "platform/media/MicrophoneSource.h"

#include "platform/media/Av.h"
#include "platform/media/Devices.h"

#include <QAudioDevice>
#include <QAudioSource>
#include <QMediaDevices>

#include <numbers>

namespace palvant::media {

namespace {

AVSampleFormat formatOf(QAudioFormat::SampleFormat format) {
    switch (format) {
    case QAudioFormat::UInt8:
        return AV_SAMPLE_FMT_U8;
    case QAudioFormat::Int32:
        return AV_SAMPLE_FMT_S32;
    case QAudioFormat::Float:
        return AV_SAMPLE_FMT_FLT;
    default:
        return AV_SAMPLE_FMT_S16;
    }
}

class RealMicrophone final : public MicrophoneSource {
public:
    RealMicrophone(const QAudioDevice &device, const QAudioFormat &format)
        : m_source(device, format), m_frame(format.bytesPerFrame()),
          m_resampler(makeResampler(kSpeechRate, 1, AV_SAMPLE_FMT_S16, format.sampleRate(),
                                    format.channelCount(), formatOf(format.sampleFormat()))) {
        m_source.setBufferSize(format.bytesForDuration(100000));
        m_stream = m_source.start();
        if (m_stream)
            connect(m_stream, &QIODevice::readyRead, this, &RealMicrophone::read);
        connect(&m_source, &QAudioSource::stateChanged, this, [this](QAudio::State state) {
            if (state == QAudio::StoppedState && m_source.error() != QAudio::NoError)
                emit failed("The microphone has stopped");
        });
    }

    bool isOpen() const { return m_stream && m_resampler && m_source.error() == QAudio::NoError; }

private:
    void read() {
        const QByteArray bytes = m_stream->readAll();
        const auto *in = reinterpret_cast<const uint8_t *>(bytes.constData());
        const int count = int(bytes.size()) / m_frame;
        std::vector<qint16> samples(std::max(swr_get_out_samples(m_resampler.get(), count), 0));
        auto *out = reinterpret_cast<uint8_t *>(samples.data());
        samples.resize(std::max(swr_convert(m_resampler.get(), &out, int(samples.size()), &in, count), 0));
        emit recorded(samples);
    }

    QAudioSource m_source;
    QIODevice *m_stream = nullptr;
    const int m_frame;
    const Resampler m_resampler;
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
    const QList<QAudioDevice> devices = QMediaDevices::audioInputs();
    const auto device = std::find_if(devices.begin(), devices.end(), [&](const QAudioDevice &device) {
        return device.description() == name;
    });
    if (device == devices.end())
        return nullptr;
    QAudioFormat format;
    format.setSampleRate(kSpeechRate);
    format.setChannelCount(1);
    format.setSampleFormat(QAudioFormat::Int16);
    if (!device->isFormatSupported(format))
        format = device->preferredFormat();
    auto microphone = std::make_unique<RealMicrophone>(*device, format);
    return microphone->isOpen() ? std::move(microphone) : nullptr;
}

} // namespace palvant::media
