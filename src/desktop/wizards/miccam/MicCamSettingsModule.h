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

// The wizard that tests the participant's sound, microphone and camera, and saves the choices.
//
// A device that is on air can't be tested at the same time. So the wizard tells WizardChannel that it is
// open, and the participant decides whether the broadcast or the wizard goes on.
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

    // The steps, in their order. No other part needs the remaining steps, so they aren't kept here.
    MicrophoneWorkType *const m_headset;
    Echo *const m_echo;
    CheckCamMic *const m_devices;
    CheckMic *const m_microphone;
    MicGain *const m_gain;
    CheckCam *const m_camera;
    LocalConnectionConnector m_connector;
};

} // namespace palvant::desktop
