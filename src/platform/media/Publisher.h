#pragma once

#include <QObject>
#include <QPointer>

namespace palvant::rtmp {
class Stream;
}

namespace palvant::media {

class Camera;
class Microphone;

// Encodes and sends a camera, a microphone or both on a stream that is published. It follows their settings.
class Publisher final : public QObject {
    Q_OBJECT

public:
    explicit Publisher(rtmp::Stream *stream, QObject *parent = nullptr);
    ~Publisher() override;

    // nullptr takes it off and closes the device.
    void setCamera(Camera *camera);
    void setMicrophone(Microphone *microphone);

private:
    rtmp::Stream *const m_stream;
    QPointer<Camera> m_camera;
    QPointer<Microphone> m_microphone;
};

} // namespace palvant::media
