#pragma once

#include "desktop/wizards/Wizard.h"
#include "lib/utils/LocalConnectionConnector.h"

namespace palvant::desktop {

class CheckCam;
class CheckCamMic;
class CheckMic;
class Echo;
class MicGain;
class MicrophoneWorkType;

// Leads participants through everything that it takes to be heard and seen, and keeps what they choose.
//
// Nobody checks a device that is on the air: the own broadcast hears of the wizard by name, and the
// participant decides which of the two goes on.
class MicCamSettingsModule final : public Wizard {
    Q_OBJECT

public:
    MicCamSettingsModule();

    static void showMicCamWizard();

    void close(bool commit = false, const QVariant &data = {}) override;

private:
    int stepAfter(int step) const override;
    int stepBefore(int step) const override;
    std::pair<int, int> count() const override;
    void finish() override;

    bool skipsEcho() const;
    void restoreSettings();
    void saveSettings();
    static void applySettings();

    // In their order. Two more have nothing to say to the others.
    MicrophoneWorkType *const m_headset;
    Echo *const m_echo;
    CheckCamMic *const m_devices;
    CheckMic *const m_microphone;
    MicGain *const m_gain;
    CheckCam *const m_camera;
    LocalConnectionConnector m_connector;
};

} // namespace palvant::desktop
