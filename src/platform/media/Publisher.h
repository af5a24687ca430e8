#pragma once

#include <QObject>
#include <QPointer>

#include <memory>

namespace palvant::rtmp {
class Stream;
}

namespace palvant::media {

class Camera;
class Frame;
class Microphone;

// Encodes and sends a camera, a microphone or both on a stream while it is published. It follows their
// settings.
class Publisher final : public QObject {
    Q_OBJECT

public:
    explicit Publisher(rtmp::Stream *stream, QObject *parent = nullptr); // which outlives it
    ~Publisher() override;

    // nullptr takes it off; then nobody else may need the device, and it is closed.
    void setCamera(Camera *camera);
    void setMicrophone(Microphone *microphone);

private:
    class Encoding;

    void begin();
    void end();
    void sendSound(const QByteArray &message, double time);

    rtmp::Stream *const m_stream;
    const std::unique_ptr<Encoding> m_encoding;
    QPointer<Camera> m_camera;
    QPointer<Microphone> m_microphone;
    std::shared_ptr<void> m_cameraUse;
    std::shared_ptr<void> m_microphoneUse;
    std::optional<double> m_start; // while it is published
};

} // namespace palvant::media
