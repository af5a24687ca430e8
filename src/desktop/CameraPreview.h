#pragma once

#include "platform/media/Camera.h"
#include "platform/media/VideoDisplay.h"

namespace palvant::desktop {

// Shows participants what one of their cameras sees, and nobody else.
class CameraPreview final : public media::VideoDisplay {
    Q_OBJECT

public:
    using VideoDisplay::VideoDisplay;

    // Once the participant's system allows it.
    void open(const QString &cameraName);
    void stop();
    bool isOn() const { return m_isOn; } // though there may be no picture yet

    // In a message box, wherever the view itself has no place to say it.
    void tellFaults();

signals:
    void failed(); // the system refuses the camera, or it can't be opened

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    media::Camera m_camera{this};
    bool m_isOn = false;
    int m_turn = 0; // of opening: a later one counts
};

} // namespace palvant::desktop
