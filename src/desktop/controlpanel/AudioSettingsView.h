#pragma once

#include "desktop/controlpanel/DeviceSettingsView.h"

class QCheckBox;
class QSlider;

namespace palvant {
class MicrophonesList;
}

namespace palvant::desktop {

// Which microphone, how loud it is, and how it keeps out what the program plays.
class AudioSettingsView final : public DeviceSettingsView {
    Q_OBJECT

public:
    AudioSettingsView(const Settings &settings, bool isOwn);

    void saveSettings() override;

protected:
    void showValues() override;

private:
    QWidget *makeMicrophone();
    QWidget *makeValues();

    // One's own values, with those that the lists don't offer.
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
