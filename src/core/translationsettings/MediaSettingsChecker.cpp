#include "core/translationsettings/MediaSettingsChecker.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"

namespace palvant {

using Manager = TranslationSettingsManager;

// If there is a microphone, only its permission counts.
static bool isMuted() {
    if (!Manager::showAlert(true))
        return !Manager::isMicrophonePermissionGranted();
    return !Manager::showAlert(false) && !Manager::isCameraPermissionGranted();
}

void MediaSettingsChecker::checkStatus(const std::function<void()> &allowed) {
    if (!isMuted())
        return allowed();
    static bool wasAnswered = false;
    const auto ask = [allowed] {
        Manager::requestCamera([allowed](const QString &) {
            Manager::requestMicrophone([allowed](const QString &) {
                wasAnswered = true;
                if (!isMuted())
                    allowed();
            });
        });
    };
    if (!wasAnswered)
        return ask();
    AlertEX::show({.message = text("alerts", "deniedMicCam"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("alerts", "deniedMicCamButton"),
                   .okHandler = ask});
}

} // namespace palvant
