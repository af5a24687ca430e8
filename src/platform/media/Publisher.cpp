#include "platform/media/Publisher.h"

#include "platform/media/Microphone.h"
#include "platform/media/SpeechEncoder.h"
#include "platform/media/VideoEncoder.h"
#include "platform/media/Worker.h"
#include "platform/rtmp/Stream.h"

namespace palvant::media {

// While so many bytes still wait to be sent, new pictures are left out: they would only come late.
static constexpr qsizetype kMostUnsent = 2048;                 // bytes
static constexpr int kPieceTime = 1000 * kPiece / kSpeechRate; // milliseconds

// Encodes pictures in a thread of its own. If the thread can't keep up, it only encodes the latest picture.
class Publisher::Encoding {
public:
    explicit Encoding(Publisher *publisher) : m_publisher(publisher) {}

    void begin() {
        const std::lock_guard lock(m_mutex);
        m_begins = true;
        m_next = {};
    }

    void add(const Frame &frame, double time, const Camera::Settings &settings) {
        {
            const std::lock_guard lock(m_mutex);
            m_next = {frame, time, settings};
        }
        m_worker.wake();
    }

private:
    struct Picture {
        Frame frame;
        double time;
        Camera::Settings settings;
    };

    std::optional<double> work() {
        std::unique_lock lock(m_mutex);
        const std::optional<Picture> picture = std::exchange(m_next, {});
        if (!picture)
            return {};
        if (std::exchange(m_begins, false))
            m_encoder.begin();
        lock.unlock();
        const QList<QByteArray> messages = m_encoder.encode(picture->frame, picture->time, picture->settings);
        const auto send = [publisher = m_publisher, messages, time = picture->time] {
            if (!publisher->m_camera)
                return; // the camera was taken off meanwhile
            for (const QByteArray &message : messages)
                publisher->m_stream->send(rtmp::MessageType::Video, quint32(time), message);
        };
        QMetaObject::invokeMethod(m_publisher, send, Qt::QueuedConnection);
        return {};
    }

    Publisher *const m_publisher;
    VideoEncoder m_encoder;
    std::mutex m_mutex;
    std::optional<Picture> m_next;
    bool m_begins = true;
    Worker m_worker{[this] { return work(); }};
};

Publisher::Publisher(rtmp::Stream *stream, QObject *parent)
    : QObject(parent), m_stream(stream), m_encoding(std::make_unique<Encoding>(this)) {
    connect(stream, &rtmp::Stream::reported, this, [this](const rtmp::Status &status) {
        if (status.code == "NetStream.Publish.Start")
            begin();
    });
    connect(stream, &rtmp::Stream::ended, this, &Publisher::end);
    m_silence.setTimerType(Qt::PreciseTimer);
    connect(&m_silence, &QTimer::timeout, this, &Publisher::sendSilence);
}

Publisher::~Publisher() = default;

void Publisher::begin() {
    m_encoding->begin();
    m_start = m_silentUntil = steadyTime();
    m_silence.start(kPieceTime);
}

void Publisher::end() {
    m_start = {};
    m_silence.stop();
}

void Publisher::setCamera(Camera *camera) {
    if (m_camera)
        m_camera->disconnect(this);
    m_camera = camera;
    m_cameraUse = camera ? camera->open() : nullptr;
    if (!camera)
        return;
    connect(camera, &Camera::frameTaken, this, [this](const Frame &frame) {
        if (m_start && m_stream->unsent() < kMostUnsent)
            m_encoding->add(frame, steadyTime() - *m_start, m_camera->settings());
    });
}

void Publisher::setMicrophone(Microphone *microphone) {
    if (m_microphone)
        m_microphone->disconnect(this);
    if (m_microphone && !microphone)
        m_silentUntil = steadyTime();
    m_microphone = microphone;
    m_microphoneUse = microphone ? microphone->open() : nullptr;
    if (microphone)
        connect(microphone, &Microphone::spoken, this, &Publisher::sendSound);
}

void Publisher::sendSound(const QByteArray &message, double time) {
    if (m_start && time >= m_silentUntil)
        m_stream->send(rtmp::MessageType::Audio, quint32(std::lround(time - *m_start)), message);
}

void Publisher::sendSilence() {
    if (m_microphone || !m_camera)
        return;
    static const QByteArray silence = [] {
        SpeechEncoder encoder;
        encoder.setQuality(0);
        return encoder.encode(std::array<qint16, kPiece>{}.data());
    }();
    const double now = steadyTime();
    m_silentUntil = std::max(m_silentUntil, now - 1000); // the program may have stood still for long
    for (; m_silentUntil + kPieceTime <= now; m_silentUntil += kPieceTime)
        sendSound(silence, m_silentUntil);
}

} // namespace palvant::media
