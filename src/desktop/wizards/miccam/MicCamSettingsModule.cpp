#include "desktop/wizards/miccam/MicCamSettingsModule.h"

#include "core/Const.h"
#include "core/translationsettings/StoredSettings.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/PopupManager.h"
#include "desktop/wizards/SummaryStep.h"
#include "desktop/wizards/miccam/CheckCam.h"
#include "desktop/wizards/miccam/CheckCamMic.h"
#include "desktop/wizards/miccam/CheckMic.h"
#include "desktop/wizards/miccam/CheckSound.h"
#include "desktop/wizards/miccam/Echo.h"
#include "desktop/wizards/miccam/MicGain.h"
#include "desktop/wizards/miccam/MicrophoneWorkType.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "lib/texts/Resource.h"
#include "platform/media/Devices.h"

namespace palvant::desktop {

using Manager = TranslationSettingsManager;

namespace {

enum Step { Headset, EchoMode, Instructions, Devices, Sound, Microphone, Gain, Camera, Summary };

const QString IS_HEADSET = "settings_isHeadset";
const QString IS_ECHO = "settings_isEcho";
const QString ECHO_QUALITY = "settings_isEchoQuality";
const QString MICROPHONE_NAME = "settings_microphoneName";
const QString GAIN = "settings_gain";
const QString CAMERA_NAME = "settings_cameraName";

class OpenCamMic final : public WizardStep {
public:
    OpenCamMic() : WizardStep(text("wizards", "titleOpen")) {
        add(illustrated("headset", paragraph(text("wizards", "openConnect"))));
        add(illustrated("privacy", paragraph(text("wizards", "openAllow"))));
        add(illustrated("close", paragraph(text("wizards", "openFree"))));
    }
};

} // namespace

void MicCamSettingsModule::showMicCamWizard() {
    PopupManager::getInstance().showView([] { return new MicCamSettingsModule; }, true);
}

MicCamSettingsModule::MicCamSettingsModule()
    : Wizard(text("wizards", "titleMicCam"), text("wizards", "btnSave")), m_headset(new MicrophoneWorkType),
      m_echo(new Echo), m_devices(new CheckCamMic), m_microphone(new CheckMic),
      m_gain(new MicGain([this] { return m_microphone->microphoneName(); })), m_camera(new CheckCam),
      m_connector("_zelvora_main", "_zelvora_wizard",
                  {{"hasBroadcast", [this](const QVariantList &) { shownStep()->end(); }},
                   {"enableWizard", [this](const QVariantList &) { shownStep()->begin(false); }},
                   {"disableWizard", [this](const QVariantList &) { closeView(); }}}) {
    const auto choices = [this] {
        SummaryStep::Choices choices{
            {text("controlpanel", "labelCamera"), m_camera->cameraName()},
            {text("controlpanel", "labelMicrophone"), m_microphone->microphoneName()}};
        if (m_gain->gainValue())
            choices.append({text("controlpanel", "btnMicrophoneVolume"), *m_gain->gainValue()});
        // The names of the modes speak of loudspeakers, so they aren't shown to a participant with a headset.
        choices.append({text("wizards", "selectEcho"),
                        !m_echo->isEcho()        ? text("wizards", "echoOff")
                        : m_headset->isHeadset() ? text("wizards", "echoOn")
                                                 : text("controlpanel", "mode_" + m_echo->echoQuality())});
        return choices;
    };
    setSteps({m_headset, m_echo, new OpenCamMic, m_devices, new CheckSound, m_microphone, m_gain, m_camera,
              new SummaryStep(text("wizards", "titleSummary"), text("wizards", "noteSave"), choices)});
    connect(m_headset, &WizardStep::changed, m_echo, [this] {
        if (!m_headset->isHeadset())
            m_echo->setValue(false, {});
    });
    restoreSettings();
    connect(this, &PopUp::opened, this, [this] { m_connector.send("wizardDetected"); });
}

// --- The way through the steps

bool MicCamSettingsModule::skipsEcho() const {
    return m_headset->isHeadset() || Manager::instance().manualAudioSettings();
}

int MicCamSettingsModule::stepAfter(int step) const {
    switch (step) {
    case Headset:
        return skipsEcho() ? Instructions : EchoMode;
    case Sound:
        return m_devices->isMic ? Microphone : Camera;
    case Gain:
        return m_devices->isCam ? Camera : Summary;
    default:
        return Wizard::stepAfter(step);
    }
}

int MicCamSettingsModule::stepBefore(int step) const {
    switch (step) {
    case Instructions:
        return skipsEcho() ? Headset : EchoMode;
    case Camera:
        return m_devices->isMic ? Gain : Sound;
    case Summary:
        return m_devices->isCam ? Camera : Gain;
    default:
        return Wizard::stepBefore(step);
    }
}

// With a headset, the echo step is skipped, and isn't counted.
std::pair<int, int> MicCamSettingsModule::count() const {
    const int step = currentStep();
    return m_headset->isHeadset() ? std::pair(std::max(step, 1), totalSteps() - 1)
                                  : std::pair(step + 1, totalSteps());
}

void MicCamSettingsModule::close(bool commit, const QVariant &data) {
    m_connector.close(); // another wizard may open before this one has faded out
    Wizard::close(commit, data);
}

// --- Restoring and saving the choices

void MicCamSettingsModule::restoreSettings() {
    if (!Cookies::i().objectAt(Const::ROOM_COOKIES))
        return;
    const QVariant isHeadset = StoredSettings::read(IS_HEADSET);
    m_headset->setValue(isHeadset.isNull() || isHeadset.toBool());
    if (const QVariant isEcho = StoredSettings::read(IS_ECHO); !isEcho.isNull())
        m_echo->setValue(isEcho.toBool(), "halfDuplex");
    if (const QVariant name = StoredSettings::read(MICROPHONE_NAME); !name.isNull())
        m_microphone->setValue(name.toString());
    if (const QVariant gain = StoredSettings::read(GAIN); !gain.isNull())
        m_gain->setValue(gain.toInt());
    if (const QVariant name = StoredSettings::read(CAMERA_NAME); !name.isNull())
        m_camera->setValue(name.toString());
}

void MicCamSettingsModule::finish() {
    saveSettings();
    applySettings();
    AlertEX::show({.message = text("main", "alertMess"),
                   .title = text("main", "alertTitle"),
                   .okLabel = text("main", "alertOk"),
                   .okHandler = [self = QPointer(this)] {
                       if (self)
                           self->closeView();
                   }});
}

void MicCamSettingsModule::saveSettings() {
    const auto nameOf = [](const QString &device) { return device.isNull() ? QVariant() : device; };
    StoredSettings::write(IS_HEADSET, m_headset->isHeadset());
    StoredSettings::write(IS_ECHO, m_echo->isEcho());
    StoredSettings::write(ECHO_QUALITY, "halfDuplex");
    StoredSettings::write(MICROPHONE_NAME, nameOf(m_microphone->microphoneName()));
    // If no volume was chosen, the stored one stays. An empty value would make the microphone silent.
    if (const std::optional<int> gain = m_gain->gainValue())
        StoredSettings::write(GAIN, *gain);
    StoredSettings::write(CAMERA_NAME, nameOf(m_camera->cameraName()));
}

void MicCamSettingsModule::applySettings() {
    Manager &manager = Manager::instance();
    const QString mode = StoredSettings::read(ECHO_QUALITY).toString();
    for (const auto &preset : manager.echoPreset) {
        // Audio settings that the participant has made by hand stay as they are.
        if (preset->mode() != mode || manager.manualAudioSettings())
            continue;
        StoredSettings::write("default_echo_preset", preset->name());
        manager.setDefaultEchoPreset(preset->name);
    }
    manager.useEcho = StoredSettings::read(IS_ECHO).toBool();
    if (const QVariant name = StoredSettings::read(MICROPHONE_NAME); !name.isNull())
        manager.currentMicrophoneIndex =
            int(media::Devices::instance().microphones().indexOf(name.toString()));
    if (const QVariant gain = StoredSettings::read(GAIN); !gain.isNull())
        manager.micGain = gain.toInt();
    if (const QVariant name = StoredSettings::read(CAMERA_NAME); !name.isNull()) {
        const QList<DeviceCamera> cameras = Device::instance().cameras();
        const auto found = std::ranges::find(cameras, name.toString(), &DeviceCamera::name);
        manager.currentCameraIndex = found == cameras.end() ? -1 : int(found - cameras.begin());
    }
}

} // namespace palvant::desktop
