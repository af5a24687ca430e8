#pragma once

#include "desktop/wizards/WizardStep.h"

namespace palvant {
class CamerasList;
class Label;
} // namespace palvant

namespace palvant::desktop {

class CameraPreview;

// The step in which the participant chooses a camera and sees its picture.
class CheckCam final : public WizardStep {
    Q_OBJECT

public:
    CheckCam();

    void setValue(const QString &cameraName);
    QString cameraName() const { return m_cameraName; } // null until a camera is chosen

    void begin(bool isForward) override;
    void end() override;
    bool mayGoOn() const override;

private:
    void showCamera();

    CamerasList *const camList;
    CameraPreview *const camera_display;
    Label *const m_fault;
    QString m_cameraName;
    bool m_isTesting = false;
};

} // namespace palvant::desktop
