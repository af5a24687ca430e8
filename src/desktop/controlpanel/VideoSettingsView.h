#pragma once

#include "desktop/controlpanel/DeviceSettingsView.h"

class QCheckBox;

namespace palvant {
class CamerasList;
class RoundedTextInput;
} // namespace palvant

namespace palvant::desktop {

class CameraPreview;

// The settings of the camera: the device and the quality of the picture. The participant can look at their
// own camera's picture before they broadcast it.
class VideoSettingsView final : public DeviceSettingsView {
    Q_OBJECT

public:
    // If these are another participant's settings (isOwn is false), there is no preview.
    VideoSettingsView(const Settings &settings, bool isOwn);

    void saveSettings() override;
    void removeCamera();

protected:
    void showValues() override;
    bool accepts(QComboBox *list) override;

private:
    QWidget *makeCamera(bool isOwn);
    QWidget *makeValues();
    double ratio() const; // width / height; 0 if it isn't known
    void fitHeight();
    void fitWidth();

    // The manual values. Where nothing is selected in a list, the value in here stays.
    std::shared_ptr<VideoPreset> m_manual;
    CamerasList *const camerasList;
    CameraPreview *const camera_display;
    QComboBox *const presetsList;
    int m_preset; // the index of the last preset that could be chosen; others are greyed out
    QComboBox *const bitRateList;
    QComboBox *const frameRateList;
    QComboBox *const ratioList;
    QComboBox *const keyframeList;
    QComboBox *const minQualityList;
    RoundedTextInput *const widthValue;
    RoundedTextInput *const heightValue;
    QCheckBox *const useH264;
};

} // namespace palvant::desktop
