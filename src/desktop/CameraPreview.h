#pragma once

#include "platform/media/Camera.h"
#include "platform/media/VideoDisplay.h"

namespace palvant::desktop {

// Shows participants the picture of one of their own cameras. Nobody else sees it.
class CameraPreview final : public media::VideoDisplay {
    Q_OBJECT

public:
    using VideoDisplay::VideoDisplay;

    // Opens the camera as soon as the system allows it.
    void open(const QString &cameraName);
    void stop();
    bool isOn() const { return m_isOn; } // true also before the first picture

    // From now on, a message box tells the participant when the camera fails.
    void tellFaults();

signals:
    void failed(); // the system refuses the camera, or it doesn't work

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void cameraFailed();

    media::Camera m_camera{this};
    bool m_isOn = false;
    int m_turn = 0; // changes with each open() and stop(): answers to an earlier request are ignored
};

} // namespace palvant::desktop
