#include "platform/media/Microphone.h"

#include "platform/media/Av.h"
#include "platform/media/DeviceClock.h"
#include "platform/media/Devices.h"
#include "platform/media/Speaker.h"
#include "platform/media/SpeechEncoder.h"
#include "platform/media/VoiceCleaner.h"

#include <cmath>

namespace palvant::media {

namespace {

// How loud the piece is, from 0 for silence to 100, on a scale of decibels.
int levelOf(const qint16 *piece) {
    double sum = 0;
    for (int i = 0; i < kPiece; ++i)
        sum += double(piece[i]) * piece[i];
    constexpr double kQuietest = -60; // dB
    const double loudness = 10 * std::log10(sum / kPiece / (32768. * 32768 / 2) + 1e-9);
    return int(std::clamp(100 * (1 - loudness / kQuietest), 0., 100.));
}

} // namespace

// Records, in the thread of the microphone.
class Microphone::Recorder final : public QObject {
public:
    Recorder(Microphone *microphone, const Settings &settings)
        : m_microphone(microphone), m_settings(settings) {
        // If no sound comes any more, the device or the whole sound server has gone. Usually it comes back
        // soon, so the device is opened again.
        m_patience.setSingleShot(true);
        m_patience.setInterval(3000); // some devices begin late
        connect(&m_patience, &QTimer::timeout, this, [this] {
            m_silence += m_patience.interval();
            open(true);
        });
    }

    void open(bool isAgain = false) {
        m_patience.stop();
        m_source = nullptr; // closed first: a device may not open twice
        m_device = Devices::instance().microphone(m_settings.device);
        const double start = steadyTime();
        m_source = MicrophoneSource::open(m_device);
        m_silence = isAgain ? m_silence + steadyTime() - start : 0;
        const bool isSilent = m_silence > longestSilence;
        if (!m_source && isAgain && !isSilent && !m_device.isNull())
            return m_patience.start(); // the sound server hasn't found the device yet
        if (!m_source || isSilent) {
            m_source = nullptr;
            if (QThread::currentThread()->isInterruptionRequested())
                return; // the microphone is being closed
            // The settings and the wizard may go on showing how loud it is.
            if (std::exchange(m_silence, 0) > longestSilence)
                m_patience.start();
            const auto fail = [microphone = m_microphone] {
                emit microphone->failed("There is no microphone");
            };
            QMetaObject::invokeMethod(m_microphone, fail, Qt::QueuedConnection);
            return;
        }
        connect(m_source.get(), &MicrophoneSource::recorded, this, &Recorder::handle);
        m_patience.start();
        m_samples.clear();
        prepare();
    }

    // Devices came or went. The list may still change, so a device that doesn't open is tried again.
    void followDevices() {
        if (Devices::instance().microphone(m_settings.device) != m_device)
            open(true);
    }

    void apply(const Settings &settings) {
        const Settings before = std::exchange(m_settings, settings);
        if (before.device != settings.device)
            return open();
        if (before.echo != settings.echo)
            m_cleaner = nullptr;
        prepare();
    }

private:
    void prepare() {
        if (!m_source || !m_source->hasNoise()) {
            m_cleaner = nullptr;
        } else if (!m_cleaner) {
            m_cleaner = std::make_unique<VoiceCleaner>(m_settings.echo);
            m_mixed = Speaker::instance().mixed();
        }
        m_encoder.setQuality(std::clamp(m_settings.quality, 0, 10));
    }

    void handle(const std::vector<qint16> &samples) {
        if (samples.empty())
            return; // the device has not begun yet
        m_patience.start();
        m_silence = 0;
        m_samples.insert(m_samples.end(), samples.begin(), samples.end());
        m_clock.measure(steadyTime() - m_samples.size() * 1000. / kSpeechRate);
        std::size_t done = 0;
        for (; done + kPiece <= m_samples.size(); done += kPiece) {
            work(m_samples.data() + done);
            m_clock.advance(20);
        }
        m_samples.erase(m_samples.begin(), m_samples.begin() + done);
    }

    void work(qint16 *piece) {
        if (m_cleaner) {
            m_cleaner->hear(Speaker::instance().mixedSince(m_mixed));
            m_cleaner->clean(piece);
        }
        const float gain = std::clamp(m_settings.gain, 0, 100) / 50.f;
        for (int i = 0; i < kPiece; ++i)
            piece[i] = qint16(std::clamp(piece[i] * gain, -32768.f, 32767.f));
        const int level = levelOf(piece);
        m_microphone->m_level = level;
        const QByteArray message = m_encoder.encode(piece);
        if (level < m_settings.silenceLevel)
            return;
        const auto tell = [microphone = m_microphone, message, time = m_clock.time()] {
            emit microphone->spoken(message, time);
        };
        QMetaObject::invokeMethod(m_microphone, tell, Qt::QueuedConnection);
    }

    Microphone *const m_microphone;
    Settings m_settings;
    QString m_device; // the name of the open device
    QTimer m_patience{this};
    // For how long no sound has come. The time in which the whole program stood still doesn't count, such as
    // that in which a laptop was closed.
    double m_silence = 0;
    std::unique_ptr<MicrophoneSource> m_source;
    std::unique_ptr<VoiceCleaner> m_cleaner;
    qint64 m_mixed = 0; // the cleaner knows what the program plays up to this sample
    SpeechEncoder m_encoder;
    std::vector<qint16> m_samples; // not enough for a piece yet
    DeviceClock m_clock;           // when the first of m_samples was recorded
};

Microphone::Microphone(QObject *parent) : QObject(parent) {
    connect(&Devices::instance(), &Devices::changed, this, [this] {
        if (m_recorder)
            QMetaObject::invokeMethod(m_recorder, &Recorder::followDevices);
    });
}

Microphone::~Microphone() {
    close();
}

void Microphone::setSettings(const Settings &settings) {
    if (m_settings == settings)
        return;
    m_settings = settings;
    if (m_recorder)
        QMetaObject::invokeMethod(m_recorder,
                                  [recorder = m_recorder, settings] { recorder->apply(settings); });
    emit settingsChanged();
}

std::shared_ptr<void> Microphone::open() {
    std::shared_ptr<void> use = m_use.lock();
    if (use)
        return use;
    use = {this, [microphone = QPointer(this)](void *) {
               if (microphone)
                   microphone->close();
           }};
    m_use = use;
    m_thread = std::make_unique<QThread>();
    m_thread->setObjectName("microphone");
    m_recorder = new Recorder(this, m_settings);
    m_recorder->moveToThread(m_thread.get());
    connect(m_thread.get(), &QThread::finished, m_recorder, &QObject::deleteLater);
    m_thread->start(QThread::TimeCriticalPriority);
    QMetaObject::invokeMethod(m_recorder, [recorder = m_recorder] { recorder->open(); });
    return use;
}

void Microphone::close() {
    m_recorder = nullptr;
    if (m_thread) {
        m_thread->requestInterruption();
        m_thread->quit();
        m_thread->wait();
        m_thread = nullptr;
    }
    m_level = 0;
}

} // namespace palvant::media
