#include "mobile/MobileManager.h"

#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/connection/ConnectionEvent.h"
#include "core/events/SystemEvent.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/Errors.h"
#include "lib/popups/AlertEX.h"
#include "mobile/GeneralView.h"
#include "mobile/LoginView.h"
#include "mobile/SettingsView.h"
#include "mobile/authorization/AuthorizationView.h"
#include "mobile/personaldata/PersonalDataView.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/chat/ChatFacade.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "platform/media/Devices.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/phone/Navigator.h"
#include "shell/Room.h"

namespace palvant::mobile {

namespace {

MobileManager *theOne = nullptr;

// Why the connection has ended: the keys of the control panel's texts.
const QString left = "connectionTerminated";
const QString finished = "webinarFinishedByTutor";

} // namespace

MobileManager::MobileManager(Navigator *navigator) : m_navigator(navigator) {
    theOne = this;
    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this, &MobileManager::allModulesInitialized);
    bus.subscribe(ConnectionEvent::CLOSED, this, &MobileManager::connectionClosed);
    const authorization::AuthorizationController *signIn =
        authorization::AuthorizationModule::getInstance().controller();
    connect(signIn, &authorization::AuthorizationController::signInOpened, this, &MobileManager::openSignIn);
    connect(signIn, &authorization::AuthorizationController::signInClosed, this, &MobileManager::closeSignIn);
    connect(signIn, &authorization::AuthorizationController::backToStart, this, &MobileManager::refused);
    connect(&m_startWatch, &shell::StartWatch::backToStart, this, [this] { reconnect(); });
    const personaldata::PersonalDataController *profile =
        personaldata::PersonalDataModule::getInstance().controller();
    connect(profile, &personaldata::PersonalDataController::profileOpened, this, &MobileManager::openProfile);
    connect(profile, &personaldata::PersonalDataController::profileAccepted, this,
            &MobileManager::closeProfile);
    connect(&media::Devices::instance(), &media::Devices::changed, this, &MobileManager::devicesChanged);
    navigator->listenToKeyboard(
        this, [this](SoftKeyboard notice) { m_usingKeyboard = notice != SoftKeyboard::Deactivate; }, 100);
}

MobileManager::~MobileManager() {
    theOne = nullptr;
}

MobileManager &MobileManager::instance() {
    if (!theOne)
        throw IllegalOperationError("Call in not initialized Mobile Manager!");
    return *theOne;
}

// --- Entering the room

void MobileManager::load(const QVariantMap &parameters) {
    m_parameters = std::make_shared<const QVariantMap>(parameters);
    const auto onTheWay = [room = std::weak_ptr(m_parameters)](auto next) {
        return [room, next](const QString &answer) {
            if (!room.expired())
                next(answer);
        };
    };
    TranslationSettingsManager::requestCamera(onTheWay([this, onTheWay](const QString &answer) {
        if (answer == TranslationSettingsManager::GRANTED)
            cameraPermissionGranted();
        TranslationSettingsManager::requestMicrophone(
            onTheWay([this](const QString &) { shell::enterRoom(*m_parameters); }));
    }));
}

void MobileManager::cameraPermissionGranted() {
    const QString camera = chosenCamera();
    if (camera.isEmpty())
        return;
    if (camera != TranslationSettingsManager::FRONT)
        settings.setSettings("camera", camera);
    TranslationSettingsManager::instance().mobileCamera = camera;
}

// Cameras may be found only after the participant has entered the room, and the chosen one after others. But
// the camera that is on air by then stays, and the settings name it.
void MobileManager::devicesChanged() {
    if (!m_parameters || !TranslationSettingsManager::isCameraPermissionGranted())
        return;
    auto &manager = TranslationSettingsManager::instance();
    const media::Camera *camera = manager.camera();
    if (camera && camera->isInUse())
        settings.setSettings("camera", manager.mobileCamera);
    else
        manager.mobileCamera = chosenCamera();
}

QString MobileManager::chosenCamera() const {
    const QList<DeviceCamera> cameras = Device::instance().cameras();
    const bool isThere = TranslationSettingsManager::getCameraByLocation(settings.camera) ||
                         std::ranges::find(cameras, settings.camera(), &DeviceCamera::name) != cameras.end();
    return isThere ? settings.camera() : cameras.value(0).name;
}

void MobileManager::openSignIn() {
    m_navigator->pushView(new AuthorizationView);
}

void MobileManager::closeSignIn() {
    if (qobject_cast<AuthorizationView *>(m_navigator->activeView()))
        m_navigator->popView();
}

// A guest who has mistyped the event password tries again in the same form. If some modules have loaded
// already, that form is gone, and the whole start begins again.
void MobileManager::refused(bool sameRoom) {
    const authorization::AuthorizationModel *model =
        authorization::AuthorizationModule::getInstance().model();
    const bool needsPassword = sameRoom && model->needLogin && model->reqPass;
    if (!needsPassword || !qobject_cast<AuthorizationView *>(m_navigator->activeView()))
        reconnect(needsPassword);
}

void MobileManager::openProfile() {
    closeProfile();
    m_navigator->pushView(new PersonalDataView);
}

void MobileManager::closeProfile() {
    if (qobject_cast<PersonalDataView *>(m_navigator->activeView()))
        m_navigator->popView();
}

void MobileManager::allModulesInitialized() {
    m_navigator->pushView(new GeneralView);
}

// --- Leaving the room

void MobileManager::connectionClosed(const ConnectionEvent &event) {
    const QString reason = shell::endedBy(event);
    if (reason.isEmpty())
        return;
    if (reason == left)
        return reconnect();
    const bool isOver = reason == finished;
    AlertEX::show({.message = text("controlpanel", "mess_" + reason),
                   .title = text("controlpanel", "header_" + reason),
                   .comesByItself = true,
                   .okLabel = text("mobile", isOver ? "close" : "reconnect"),
                   .okHandler = [this, isOver] { reconnect(!isOver); }});
}

void MobileManager::exit() {
    if (m_leaveDialog && m_leaveDialog->isOpen())
        return;
    // On iOS, an app must not close itself.
    const bool canQuit = !PlayerType::isIOS();
    const auto *login = qobject_cast<LoginView *>(m_navigator->activeView());
    const bool canLeave = !canQuit || !login || login->isJoining();
    constexpr TextsOf label{"controlpanel"};
    const auto quit = [] {
        shell::leaveRoom(); // otherwise the window would ask before it closes
        QCoreApplication::quit();
    };
    const QString question = !canQuit   ? "messLeaveConference"
                             : canLeave ? "messLeaveConferenceAndroid"
                                        : "messCloseApp";
    m_leaveDialog = AlertEX::show({.message = shell::questionBeforeLeaving(question),
                                   .title = login ? text("mobile", "exit") : label("headerLeaveConference"),
                                   .buttons = AlertEX::CANCEL | (canLeave ? AlertEX::NO : AlertEX::Flags()) |
                                              (canQuit ? AlertEX::OK : AlertEX::Flags()),
                                   .okLabel = label("messLeaveConferenceOkButton"),
                                   .noLabel = label("messLeaveConferenceNoButton"),
                                   .nextStep = canLeave ? AlertEX::NO : AlertEX::OK,
                                   .okHandler = quit,
                                   .noHandler = [this] { leaveRoom(); }});
}

void MobileManager::leaveRoom() {
    PVAPI::controlPanelSetFinishMessage(left);
    PVAPI::chatForgetDrafts();
    reconnect();
}

void MobileManager::reconnect(bool autoConnect) {
    m_parameters = nullptr;
    shell::leaveRoom();
    m_navigator->popAll();
    this->autoConnect = autoConnect && !settings.userCode->isEmpty();
    m_navigator->pushView(new LoginView);
}

// --- The settings and the back button

// Closes what lies on top. Only if nothing can be closed, the participant may want to leave.
void MobileManager::backHandler() {
    const PopUpLayer *layer = PopUpLayer::of(m_navigator);
    if (!layer || layer->popUps().isEmpty() || !layer->popUps().last()->handleBack())
        exit();
}

void MobileManager::showSettings() {
    (new SettingsView)->open(m_navigator, true);
}

} // namespace palvant::mobile
