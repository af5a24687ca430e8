#pragma once

#include <QObject>
#include <QPointer>
#include <QTimer>

#include <memory>

namespace palvant::rtmp {
class Stream;
}

namespace palvant::media {

class Camera;
class Frame;
class Microphone;

// Sends the picture of a camera, the sound of a microphone or both on a stream, while the stream is
// published. Changes of their settings take effect at once. A camera without a microphone is sent with
// silence: a recorder that begins meanwhile and finds no sound would leave out all that is said later.
class Publisher final : public QObject {
    Q_OBJECT

public:
    explicit Publisher(rtmp::Stream *stream, QObject *parent = nullptr); // the stream outlives it
    ~Publisher() override;

    // nullptr takes the device off the stream. The device is then closed, unless something else uses it.
    void setCamera(Camera *camera);
    void setMicrophone(Microphone *microphone);

private:
    class Encoding;

    void begin();
    void end();
    void sendSound(const QByteArray &message, double time);
    void sendSilence();

    rtmp::Stream *const m_stream;
    const std::unique_ptr<Encoding> m_encoding;
    QPointer<Camera> m_camera;
    QPointer<Microphone> m_microphone;
    std::shared_ptr<void> m_cameraUse;
    std::shared_ptr<void> m_microphoneUse;
    std::optional<double> m_start; // when the stream began; empty while it is not published
    double m_silentUntil = 0;      // no sound is sent that was recorded before this time
    QTimer m_silence;
};

} // namespace palvant::media
