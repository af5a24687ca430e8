#include "modules/conference/HostControl.h"

#include "core/PlayerType.h"
#include "core/translationsettings/StoredSettings.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceController.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/userslist/UsersListFacade.h"

namespace palvant::conference {

using Manager = TranslationSettingsManager;

static QString sentence(const QString &key, const QString &userId) {
    return richText("conference", key, {ModelsFacade::getUserName(userId)});
}

// The device's name in commands and in the keys of texts.
static QString nameOf(OwnBroadcast::Device device) {
    return device == OwnBroadcast::Camera ? "Camera" : "Microphone";
}

HostControl::HostControl(ConferenceController &controller, ConferenceModel &model)
    : m_controller(controller), m_broadcast(controller.broadcast), m_model(model) {
    m_controller.liveCallback("askForBroadcastSettings", this, &HostControl::askForBroadcastSettings);
    m_controller.liveCallback("setUserBroadcastingSettings", this, &HostControl::setUserBroadcastingSettings);
    m_controller.liveCallback("turnOnTranslation", this, &HostControl::turnOnTranslation);
    m_controller.liveCallback("turnOffTranslation", this, &HostControl::turnOffTranslation);
    m_controller.liveCallback("turnOnCamera", this, &HostControl::turnOnCamera);
    m_controller.liveCallback("turnOffCamera", this, &HostControl::turnOffCamera);
    m_controller.liveCallback("turnOnMicrophone", this, &HostControl::turnOnMicrophone);
    m_controller.liveCallback("turnOffMicrophone", this, &HostControl::turnOffMicrophone);
    m_controller.liveCallback("forceMicrophoneStart", this, &HostControl::forceMicrophoneStart);
    m_controller.liveCallback("forceCameraStart", this, &HostControl::forceCameraStart);
    m_controller.liveCallback("removeForceMicrophoneAlert", this, &HostControl::removeForceMicrophoneAlert);
    m_controller.liveCallback("removeForceCameraAlert", this, &HostControl::removeForceCameraAlert);
    m_controller.liveCallback("forceMicrophoneStop", this, &HostControl::forceMicrophoneStop);
    m_controller.liveCallback("forceCameraStop", this, &HostControl::forceCameraStop);
    m_controller.liveCallback("userBroadcastSettings", this, &HostControl::userBroadcastSettings);
    m_controller.liveCallback("rejectBroadcastSettings", this, &HostControl::rejectBroadcastSettings);
    m_controller.liveCallback("rejectBroadcastSettingsOnMobile", this,
                              &HostControl::rejectBroadcastSettingsOnMobile);
    m_controller.liveCallback("userRejectedMicrophone", this, &HostControl::userRejectedMicrophone);
    m_controller.liveCallback("userRejectedCamera", this, &HostControl::userRejectedCamera);

    using permissions::PermissionVO;
    const auto follow = [this](Own::Device device, const QString &right, const Field<bool> &isForced) {
        const auto endUnless = [this, device](bool isAllowed) {
            if (!isAllowed && m_broadcast.isAsked(device))
                rightLost(device);
        };
        permissions::follow(this, permissions::anyOf({right, isForced}), endUnless);
        // On a phone, even a device that a host has started ends when the server says the right is gone.
        const PermissionVO *own = ModelsFacade::getOwnPermissionByName(right).get();
        connect(own, &Record::fieldChanged, this,
                [own, endUnless] { endUnless(own->value || !PlayerType::isMobile()); });
    };
    follow(Own::Camera, PermissionVO::CONFERENCE_CAMERA_PUBLISH, m_model.forcedCam);
    follow(Own::Microphone, PermissionVO::CONFERENCE_MICROPHONE_PUBLISH, m_model.forcedMic);
    connect(&m_lossPause, &Timer::ticked, this, &HostControl::tellLosses);
}

void HostControl::leaveRoom() {
    closeQuestion(Own::Camera);
    closeQuestion(Own::Microphone);
    m_letsHostsSetDevices = false;
    m_losses = {};
    m_lossPause.stop();
}

// --- Hosts set the devices of others

void HostControl::askForBroadcastSettings(const QString &hostId) {
    if (!PlayerType::isWeb())
        return m_controller.remoteCall("rejectBroadcastSettingsOnMobile", {hostId});
    AlertEX::show(
        {.message = sentence("askSettingsChange", hostId),
         .comesByItself = true,
         .buttons = AlertEX::OK | AlertEX::CANCEL,
         .okLabel = text("conference", "allowSettingsChange"),
         .cancelLabel = text("menu", "startBroadcastingCancelLabel"),
         .okHandler =
             [this, hostId] {
                 m_letsHostsSetDevices = true;
                 const auto settings = Manager::instance().userSettings();
                 m_controller.remoteCall("giveBroadcastSettings", {hostId, toArgument(*settings)});
             },
         .cancelHandler = [this, hostId] { m_controller.remoteCall("rejectBroadcastSettings", {hostId}); }});
}

void HostControl::askForUserSettings(const QString &userId) {
    m_controller.remoteCall("askForUserBroadcastSettings", {userId});
}

void HostControl::userBroadcastSettings(const QString &userId, const QVariantList &settings) {
    emit userSettingsOpened(userId, ParamsReader(settings).readObject<UserBroadcastingSettings>());
}

void HostControl::rejectBroadcastSettings(const QString &userId) {
    AlertEX::show({.message = sentence("changeSettingsRejected", userId), .comesByItself = true});
}

void HostControl::rejectBroadcastSettingsOnMobile(const QString &userId) {
    AlertEX::show({.message = sentence("changeSettingsRejectedOnMobile", userId), .comesByItself = true});
}

void HostControl::setUserSettings(const QString &userId, const UserBroadcastingSettings &settings) {
    m_controller.remoteCall("setUserSettings", {userId, toArgument(settings)});
}

void HostControl::setUserBroadcastingSettings(const QVariantList &settings) {
    const auto wanted = ParamsReader(settings).readObject<UserBroadcastingSettings>();
    if (!m_letsHostsSetDevices)
        return m_controller.log.info("The participant has not let a host change these settings");
    StoredSettings::save(*wanted);
    m_broadcast.change(Own::Keep, Own::Keep);
}

// --- Hosts start and stop the devices of others

void HostControl::turnOnTranslation() {
    turnOnCamera();
    turnOnMicrophone();
}

void HostControl::turnOffTranslation() {
    closeQuestion(Own::Camera);
    closeQuestion(Own::Microphone);
    m_broadcast.change(Own::Off, Own::Off);
}

void HostControl::turnOn(Own::Device device) {
    const bool isAsking = m_questions[device] && m_questions[device]->isOpen();
    if (!m_broadcast.isAsked(device) && !isAsking && !Manager::showAlert(device == Own::Microphone))
        askForStart(device, {}, [] {}); // a refusal isn't reported
}

void HostControl::turnOff(Own::Device device) {
    closeQuestion(device);
    m_broadcast.change(device, Own::Off);
}

void HostControl::forceStart(Own::Device device, const QString &hostId) {
    const auto reject = [this, command = "reject" + nameOf(device)](bool hasDevice) {
        m_controller.remoteCall(command, {hasDevice});
    };
    if (Manager::showAlert(device == Own::Microphone))
        reject(false);
    else
        askForStart(device, hostId, [reject] { reject(true); });
}

void HostControl::askForStart(Own::Device device, const QString &hostId,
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

void HostControl::start(Own::Device device, const std::function<void()> &refused) {
    (device == Own::Camera ? m_model.forcedCam : m_model.forcedMic) = true;
    m_broadcast.ask(device, [this, device, refused](const QString &answer) {
        if (answer != Manager::GRANTED)
            refused();
        else
            m_broadcast.change(device, Own::On);
    });
}

void HostControl::closeQuestion(Own::Device device) {
    if (m_questions[device])
        m_questions[device]->close();
}

void HostControl::forceStop(Own::Device device, const QString &hostId) {
    turnOff(device);
    m_losses[device] = false;
    const QString kind = nameOf(device).toLower() + "TurnedOffByUser";
    AlertEX::show({.message = sentence(kind, hostId), .comesByItself = true, .kind = kind});
}

void HostControl::rightLost(Own::Device device) {
    turnOff(device);
    m_losses[device] = true;
    m_lossPause.start();
}

void HostControl::tellLosses() {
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
void HostControl::rejected(Own::Device device, const QString &userId, bool hasDevice, bool byTimeout) {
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

void HostControl::getStatus(Own::Device device, const QString &userId, const ExtendedResponder &responder) {
    m_controller.remoteCall("getUser" + nameOf(device) + "Status", {userId}, responder.result,
                            responder.status);
}

void HostControl::switchDevice(Own::Device device, const QString &userId, bool on) {
    m_controller.remoteCall((on ? "startUser" : "stopUser") + nameOf(device), {userId});
}

} // namespace palvant::conference
