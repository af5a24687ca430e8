#include "modules/conference/ConferenceController.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "core/translationsettings/StoredSettings.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/log/Masked.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/userslist/UsersListFacade.h"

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
    liveCallback("askForBroadcastSettings", &Self::askForBroadcastSettings);
    liveCallback("userBroadcastSettings", &Self::userBroadcastSettings);
    liveCallback("rejectBroadcastSettings", &Self::rejectBroadcastSettings);
    liveCallback("rejectBroadcastSettingsOnMobile", &Self::rejectBroadcastSettingsOnMobile);
    liveCallback("setUserBroadcastingSettings", &Self::setUserBroadcastingSettings);
    liveCallback("turnOnTranslation", &Self::turnOnTranslation);
    liveCallback("turnOffTranslation", &Self::turnOffTranslation);
    liveCallback("turnOnCamera", &Self::turnOnCamera);
    liveCallback("turnOffCamera", &Self::turnOffCamera);
    liveCallback("turnOnMicrophone", &Self::turnOnMicrophone);
    liveCallback("turnOffMicrophone", &Self::turnOffMicrophone);
    liveCallback("forceMicrophoneStart", &Self::forceMicrophoneStart);
    liveCallback("forceCameraStart", &Self::forceCameraStart);
    liveCallback("forceMicrophoneStop", &Self::forceMicrophoneStop);
    liveCallback("forceCameraStop", &Self::forceCameraStop);
    liveCallback("removeForceMicrophoneAlert", &Self::removeForceMicrophoneAlert);
    liveCallback("removeForceCameraAlert", &Self::removeForceCameraAlert);
    liveCallback("userRejectedMicrophone", &Self::userRejectedMicrophone);
    liveCallback("userRejectedCamera", &Self::userRejectedCamera);

    using permissions::PermissionVO;
    const auto follow = [this](Own::Device device, const QString &right, const Field<bool> &isForced) {
        permissions::follow(this, permissions::anyOf({right, isForced}), [this, device](bool isAllowed) {
            if (!isAllowed)
                rightLost(device);
        });
    };
    follow(Own::Camera, PermissionVO::CONFERENCE_CAMERA_PUBLISH, this->model()->forcedCam);
    follow(Own::Microphone, PermissionVO::CONFERENCE_MICROPHONE_PUBLISH, this->model()->forcedMic);
    connect(&m_lossPause, &Timer::ticked, this, &Self::tellLosses);
}

void ConferenceController::getData() {
    if (PlayerType::isWeb())
        log.info("Cookies: {0}", masked(Cookies::i().stored(Const::ROOM_COOKIES)));
    getTranslationWindows();
    if (!PlayerType::isOnline())
        return;
    requestRecords("getConferenceSettings", {}, [this](ParamsReader &in) { setSettings(in.paramsList()); });
    remoteCall("getSettingsParameter", {ConferenceModel::MOVED_UP}, [this](const QVariant &streamId) {
        changeSettingsParameter(ConferenceModel::MOVED_UP, streamId.toString());
    });
    getTranslationSettings();
}

void ConferenceController::leaveRoom() {
    broadcast.end();
    closeQuestion(Own::Camera);
    closeQuestion(Own::Microphone);
    m_letsHostsSetDevices = false;
    m_losses = {};
    m_lossPause.stop();
    Controller::leaveRoom();
}

// --- The places in which participants broadcast

void ConferenceController::getTranslationWindows() {
    requestRecords("getTranslationWindows", {}, [this](ParamsReader &in) {
        const auto windows = in.readArray<TranslationVO>();
        model()->removeExcessWindows(windows);
        model()->addWindows(windows);
    });
}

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
        setParam(ConferenceModel::MOVED_UP, "");
}

void ConferenceController::updateTranslationWindow(const TranslationVO &window) {
    remoteCall("updateTranslationWindow", {toArgument(window)});
}

void ConferenceController::moveUpOT(const QString &streamId) {
    setParam(ConferenceModel::MOVED_UP, streamId == model()->selectedOT() ? "" : streamId);
}

void ConferenceController::setParam(const QString &name, const QString &value) {
    remoteCall("setSettingsParameter", {name, value});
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
            if (then)
                then();
        },
        [then](const QVariant &) {
            if (then)
                then();
        });
}

void ConferenceController::changeTranslationStatus(bool audio, bool video) {
    remoteCall("changeTranslationStatus", {audio, video});
}

void ConferenceController::getTranslationSettings() {
    requestRecords("getTranslationSettings", {}, [](ParamsReader &in) {
        TranslationSettings settings;
        settings.read(in);
        Manager::instance().translationsLimit = settings.translationsLimit;
        Manager::instance().setPresets(settings);
        StoredSettings::restore(settings);
    });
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

// --- Hosts set the devices of others

static QString sentence(const QString &key, const QString &userId) {
    return richText("conference", key, {ModelsFacade::getUserName(userId)});
}

void ConferenceController::askForBroadcastSettings(const QString &hostId) {
    if (!PlayerType::isWeb())
        return remoteCall("rejectBroadcastSettingsOnMobile", {hostId});
    AlertEX::show({.message = sentence("askSettingsChange", hostId),
                   .comesByItself = true,
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("conference", "allowSettingsChange"),
                   .cancelLabel = text("menu", "startBroadcastingCancelLabel"),
                   .okHandler =
                       [this, hostId] {
                           m_letsHostsSetDevices = true;
                           const auto settings = Manager::instance().userSettings();
                           remoteCall("giveBroadcastSettings", {hostId, toArgument(*settings)});
                       },
                   .cancelHandler = [this, hostId] { remoteCall("rejectBroadcastSettings", {hostId}); }});
}

void ConferenceController::userBroadcastSettings(const QString &userId, const QVariantList &settings) {
    emit userSettingsOpened(userId, ParamsReader(settings).readObject<UserBroadcastingSettings>());
}

void ConferenceController::rejectBroadcastSettings(const QString &userId) {
    AlertEX::show({.message = sentence("changeSettingsRejected", userId), .comesByItself = true});
}

void ConferenceController::rejectBroadcastSettingsOnMobile(const QString &userId) {
    AlertEX::show({.message = sentence("changeSettingsRejectedOnMobile", userId), .comesByItself = true});
}

void ConferenceController::setUserSettings(const QString &userId, const UserBroadcastingSettings &settings) {
    remoteCall("setUserSettings", {userId, toArgument(settings)});
}

void ConferenceController::setUserBroadcastingSettings(const QVariantList &settings) {
    const auto wanted = ParamsReader(settings).readObject<UserBroadcastingSettings>();
    if (!m_letsHostsSetDevices)
        return log.info("The participant has not let a host change these settings");
    StoredSettings::save(*wanted);
    broadcast.change(Own::Keep, Own::Keep);
}

// --- Hosts start and stop the devices of others

// The device's name in commands and in the keys of texts.
static QString nameOf(OwnBroadcast::Device device) {
    return device == OwnBroadcast::Camera ? "Camera" : "Microphone";
}

void ConferenceController::turnOnTranslation() {
    turnOnCamera();
    turnOnMicrophone();
}

void ConferenceController::turnOffTranslation() {
    closeQuestion(Own::Camera);
    closeQuestion(Own::Microphone);
    broadcast.change(Own::Off, Own::Off);
}

void ConferenceController::turnOn(Own::Device device) {
    const bool isOn = device == Own::Camera ? model()->askedVideo : model()->askedAudio;
    const bool isAsking = m_questions[device] && m_questions[device]->isOpen();
    if (!isOn && !isAsking && !Manager::showAlert(device == Own::Microphone))
        askForStart(device, {}, [] {}); // a refusal isn't reported
}

void ConferenceController::turnOff(Own::Device device) {
    closeQuestion(device);
    if (device == Own::Camera)
        broadcast.change(Own::Off, Own::Keep);
    else
        broadcast.change(Own::Keep, Own::Off);
}

void ConferenceController::forceStart(Own::Device device, const QString &hostId) {
    const auto reject = [this, command = "reject" + nameOf(device)](bool hasDevice) {
        remoteCall(command, {hasDevice});
    };
    if (Manager::showAlert(device == Own::Microphone))
        reject(false);
    else
        askForStart(device, hostId, [reject] { reject(true); });
}

void ConferenceController::askForStart(Own::Device device, const QString &hostId,
                                       const std::function<void()> &refused) {
    closeQuestion(device);
    m_questions[device] =
        AlertEX::show({.message = sentence("ask" + nameOf(device).left(3) + "ForceStart", hostId),
                       .comesByItself = true,
                       .buttons = AlertEX::OK | AlertEX::CANCEL,
                       .okLabel = text("menu", "startBroadcastingOkLabel"),
                       .cancelLabel = text("menu", "startBroadcastingCancelLabel"),
                       .okHandler = [this, device, refused] { start(device, refused); },
                       .cancelHandler = refused});
}

void ConferenceController::start(Own::Device device, const std::function<void()> &refused) {
    (device == Own::Camera ? model()->forcedCam : model()->forcedMic) = true;
    broadcast.ask(device, [this, device, refused](const QString &answer) {
        if (answer != Manager::GRANTED)
            refused();
        else if (device == Own::Camera)
            broadcast.change(Own::On, Own::Keep);
        else
            broadcast.change(Own::Keep, Own::On);
    });
}

void ConferenceController::closeQuestion(Own::Device device) {
    if (m_questions[device])
        m_questions[device]->close();
}

void ConferenceController::stop(Own::Device device, const QString &hostId) {
    turnOff(device);
    m_losses[device] = false;
    const QString kind = nameOf(device).toLower() + "TurnedOffByUser";
    AlertEX::show({.message = sentence(kind, hostId), .comesByItself = true, .kind = kind});
}

void ConferenceController::rightLost(Own::Device device) {
    if (!(device == Own::Camera ? model()->askedVideo : model()->askedAudio))
        return;
    turnOff(device);
    m_losses[device] = true;
    m_lossPause.start();
}

void ConferenceController::tellLosses() {
    m_lossPause.stop();
    const auto [camera, microphone] = std::exchange(m_losses, {});
    if (camera || microphone)
        AlertEX::show({.message = text("conference", camera && microphone ? "devicesLost"
                                                     : camera             ? "cameraLost"
                                                                          : "microphoneLost"),
                       .comesByItself = true});
}

// Tells the host who has refused to start a device. Many participants may refuse at once, so while the box is
// open, further refusals are added to it.
void ConferenceController::rejected(Own::Device device, const QString &userId, bool hasDevice,
                                    bool byTimeout) {
    const QString name = nameOf(device);
    const QString refusal = sentence(byTimeout   ? name.toLower() + "RejectedByTimeout"
                                     : hasDevice ? name.toLower() + "Rejected"
                                                 : "userDoesntHave" + name,
                                     userId);
    if (!m_refusalsBox || !m_refusalsBox->isOpen()) {
        m_refusals.clear();
        m_refusalsBox = AlertEX::show({.message = refusal, .comesByItself = true});
    } else if (m_refusals.contains(refusal)) {
        return;
    }
    m_refusals += refusal;
    if (std::exchange(m_hasNewRefusals, true))
        return;
    const auto show = [this] { // shows all refusals that have come until then
        m_hasNewRefusals = false;
        if (m_refusalsBox)
            m_refusalsBox->setMessage(m_refusals.join("<br>"));
    };
    QMetaObject::invokeMethod(this, show, Qt::QueuedConnection);
}

void ConferenceController::getMicStatus(const QString &userId, const ExtendedResponder &responder) {
    remoteCall("getUserMicrophoneStatus", {userId}, responder.result, responder.status);
}

void ConferenceController::getCamStatus(const QString &userId, const ExtendedResponder &responder) {
    remoteCall("getUserCameraStatus", {userId}, responder.result, responder.status);
}

void ConferenceController::startUserMic(const QString &userId, bool on) {
    remoteCall(on ? "startUserMicrophone" : "stopUserMicrophone", {userId});
}

void ConferenceController::startUserCam(const QString &userId, bool on) {
    remoteCall(on ? "startUserCamera" : "stopUserCamera", {userId});
}

} // namespace palvant::conference
