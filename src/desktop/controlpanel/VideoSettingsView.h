#pragma once

#include "desktop/controlpanel/DeviceSettingsView.h"

class QCheckBox;

namespace palvant {
class CamerasList;
class RoundedTextInput;
} // namespace palvant

namespace palvant::desktop {

class CameraPreview;

// Which camera, and what it sends. The participant can look at it before anybody else does.
class VideoSettingsView final : public DeviceSettingsView {
    Q_OBJECT

public:
    // Somebody else's camera shows no picture here.
    VideoSettingsView(const Settings &settings, bool isOwn);

    void saveSettings() override;
    void removeCamera();

protected:
    void showValues() override;
    bool accepts(QComboBox *list) override;

private:
    QWidget *makeCamera(bool isOwn);
    QWidget *makeValues();
    double ratio() const; // 0 for none
    void fitHeight();
    void fitWidth();

    // One's own values, with those that the lists don't offer.
    std::shared_ptr<VideoPreset> m_manual;
    CamerasList *const camerasList;
    CameraPreview *const camera_display;
    QComboBox *const presetsList;
    int m_preset; // the one that is chosen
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
