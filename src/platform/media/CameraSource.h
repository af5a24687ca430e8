#pragma once

#include "platform/media/Camera.h"

namespace palvant::media {

// A camera that is open. Neither opening nor closing waits for the device.
class CameraSource : public QObject {
    Q_OBJECT

public:
    // Opens the device that the settings name. Returns a null pointer if there is no such device.
    static std::unique_ptr<CameraSource> open(const Camera::Settings &settings);

signals:
    void taken(const palvant::media::Frame &frame);
    void failed(const QString &reason);
};

} // namespace palvant::media
