#pragma once

#include "desktop/controlpanel/DeviceSettingsView.h"

class QCheckBox;
class QSlider;

namespace palvant {
class MicrophonesList;
}

namespace palvant::desktop {

// The settings of the microphone: the device, its volume, the quality of the sound and the echo cancellation.
class AudioSettingsView final : public DeviceSettingsView {
    Q_OBJECT

public:
    AudioSettingsView(const Settings &settings, bool isOwn);

    void saveSettings() override;

protected:
    void showValues() override;

private:
    QWidget *makeMicrophone(bool isOwn);
    QWidget *makeValues();

    // The manual values. Where nothing is selected in a list, the value in here stays.
    std::shared_ptr<EchoPreset> m_manual;
    MicrophonesList *const microphonesList;
    QSlider *const volume;
    QComboBox *const audioPresetsList;
    QCheckBox *const useEchoCancellationCheckbox;
    QComboBox *const echoPresetsList;
    QComboBox *const modesList;
    QComboBox *const echoPath;
    QCheckBox *const nonLinearProcessing;
    QCheckBox *const autoGainCheckbox;
};

} // namespace palvant::desktop
