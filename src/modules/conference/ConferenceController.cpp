#include "modules/conference/ConferenceController.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "core/translationsettings/StoredSettings.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/log/Masked.h"
#include "lib/store/Cookies.h"

namespace palvant::conference {

using Manager = TranslationSettingsManager;

static std::vector<TranslationPointer> read(const QVariantList &windows) {
    return ParamsReader(windows).readArray<TranslationVO>();
}

ConferenceController::ConferenceController(std::shared_ptr<ConferenceModel> model)
    : Controller(ModulesNames::CONFERENCE, "org.zelvora.palvant.modules.conference.ConferenceController",
                 std::move(model)) {
    using Self = ConferenceController;
    callback("closeStreamById", &Self::closeStreamById);
    callback("removeExcessWindows", &Self::removeExcessWindows);
    callback("addTranslationWindows", &Self::addTranslationWindows);
    callback("removeTranslationWindows", &Self::removeTranslationWindows);
    callback("updateTranslationWindows", &Self::updateTranslationWindows);
    callback("changeSettingsParameter", &Self::changeSettingsParameter);
    callback("setSettings", &Self::setSettings);
    callback("setPresence", &Self::setPresence);
    liveCallback("setDefaultVideoPreset", &Self::setDefaultVideoPreset);
    liveCallback("setDefaultAudioPreset", &Self::setDefaultAudioPreset);
    liveCallback("setDefaultEchoPreset", &Self::setDefaultEchoPreset);
}

void ConferenceController::getData() {
    if (PlayerType::isWeb())
        log.info("Cookies: {0}", masked(Cookies::i().stored(Const::ROOM_COOKIES)));
    requestRecords("getTranslationWindows", {}, [this](ParamsReader &in) {
        const auto windows = in.readArray<TranslationVO>();
        model()->removeExcessWindows(windows);
        model()->addWindows(windows);
    });
    if (!PlayerType::isOnline())
        return;
    requestRecords("getConferenceSettings", {}, [this](ParamsReader &in) { setSettings(in.paramsList()); });
    remoteCall("getSettingsParameter", {ConferenceModel::MOVED_UP}, [this](const QVariant &streamId) {
        changeSettingsParameter(ConferenceModel::MOVED_UP, streamId.toString());
    });
    requestRecords("getTranslationSettings", {}, [](ParamsReader &in) {
        TranslationSettings settings;
        settings.read(in);
        Manager::instance().translationsLimit = settings.translationsLimit;
        Manager::instance().setPresets(settings);
        StoredSettings::restore(settings);
    });
}

void ConferenceController::leaveRoom() {
    broadcast.end();
    hostControl.leaveRoom();
    Controller::leaveRoom();
}

// --- The places in which participants broadcast

void ConferenceController::closeStreamById(int) {
    requestRecords("getStreams", {},
                   [this](ParamsReader &in) { model()->updateWindows(in.readArray<TranslationVO>()); });
}

void ConferenceController::removeExcessWindows(const QVariantList &windows) {
    model()->removeExcessWindows(read(windows));
}

void ConferenceController::addTranslationWindows(const QVariantList &windows) {
    model()->addWindows(read(windows));
}

void ConferenceController::removeTranslationWindows(const QVariantList &windows) {
    model()->removeWindows(read(windows));
}

void ConferenceController::updateTranslationWindows(const QVariantList &windows) {
    model()->updateWindows(read(windows));
}

void ConferenceController::closeTranslationWindow(const TranslationVO &window) {
    remoteCall("closeTranslationWindow", {toArgument(window)});
    if (window.streamId() == model()->selectedOT())
        moveUpOT(window.streamId());
}

void ConferenceController::moveUpOT(const QString &streamId) {
    remoteCall("setSettingsParameter",
               {ConferenceModel::MOVED_UP, streamId == model()->selectedOT() ? "" : streamId});
}

void ConferenceController::changeSettingsParameter(const QString &name, const QString &value) {
    model()->setSettings(name, value);
}

void ConferenceController::setSettings(const QVariantList &settings) {
    model()->settings.update(*ParamsReader(settings).readObject<ConferenceSettings>());
}

// --- How the participant broadcasts

void ConferenceController::setUserParameter(const QString &name, const QString &value,
                                            const std::function<void()> &then) {
    remoteCall(
        "setUserParameter", {name, value},
        [this, name, value, then](const QVariant &answer) {
            log.info("setUserParameter returned {0}", answer);
            if (name == "presence")
                model()->presence = value == "true";
            then();
        },
        [then](const QVariant &) { then(); });
}

void ConferenceController::setDefaultVideoPreset(const QString &name) {
    Manager::instance().setDefaultVideoPreset(name);
}

void ConferenceController::setDefaultAudioPreset(const QString &name) {
    Manager::instance().setDefaultAudioPreset(name);
}

void ConferenceController::setDefaultEchoPreset(const QString &name) {
    Manager::instance().setDefaultEchoPreset(name);
}

} // namespace palvant::conference
