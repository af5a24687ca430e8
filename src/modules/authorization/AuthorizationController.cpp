#include "modules/authorization/AuthorizationController.h"

#include "core/Const.h"
#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/connection/ConnectionEvent.h"
#include "core/connection/ConnectionService.h"
#include "core/events/PreloaderEvent.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesNames.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/authorization/events/AuthError.h"
#include "modules/authorization/events/AuthorizationSettingsEvent.h"
#include "modules/authorization/events/LoginEvent.h"

namespace palvant::authorization {

namespace {

// Describes the participant's device, for organisers who look for the cause of a problem.
QString clientInformation() {
    const RuntimeInfo &runtime = PlayerType::runtime();
    QStringList lines;
    const auto add = [&](const QString &name, const QVariant &value) {
        lines.append(name + ": " + textOf(value));
    };
    add("Manufacturer", runtime.manufacturer);
    add("Version", runtime.version);
    add("Debugger", runtime.isDebugger);
    add("OS", runtime.system);
    add("App Version", Const::VERSION);
    return lines.join('\n');
}

// Keeps the line breaks in a text of the server, and removes all other markup.
QString withLineBreaksOnly(QString value) {
    static const QRegularExpression lineBreak("<br\\s*/?>|\r\n?", QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression tag("</?[a-z!][^>]*>", QRegularExpression::CaseInsensitiveOption);
    return value.replace(lineBreak, "\n").remove(tag).replace('<', "&lt;").replace('\n', "<br>");
}

} // namespace

AuthorizationController::AuthorizationController()
    : Controller(ModulesNames::AUTORIZATION,
                 "org.zelvora.palvant.modules.authorization.AuthorizationController",
                 std::make_shared<AuthorizationModel>()) {
    callback("authError", &AuthorizationController::authError);
    callback("changeSettingsParameter", &AuthorizationController::changeSettingsParameter);

    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(LoginEvent::LOGIN, this, &AuthorizationController::catchLoginEvent);
    bus.subscribe(AuthError::ERROR, this, &AuthorizationController::showAuthError);
    bus.subscribe(AuthorizationSettingsEvent::SET_PARAM, this,
                  &AuthorizationController::setSettingsParameter);
    bus.subscribe(ConnectionEvent::FAILED, this, &AuthorizationController::connectionFailed);
    bus.subscribe(ConnectionEvent::REJECTED, this, &AuthorizationController::connectionFailed);
}

void AuthorizationController::getData() {
    switch (PlayerType::type()) {
    case PlayerType::ONLINE_REPLAY:
        // If the recording was rewound, the connection is still open.
        m_connection = PVAPI::getNetConnection();
        if (m_connection)
            return model()->initializeComplete();
        [[fallthrough]];
    case PlayerType::WEB:
    case PlayerType::MOBILE:
        ConnectionService::getInstance().testConnections(
            model()->connectionsArray,
            inThisRoom([this](const QString &address) { connectionChecked(address); }));
        break;
    case PlayerType::OFFLINE_REPLAY:
    case PlayerType::SERVER_RECORD:
        ConnectionEvent(ConnectionEvent::SUCCESS).dispatch();
        break;
    }
}

void AuthorizationController::leaveRoom() {
    Controller::leaveRoom();
    ConnectionService::getInstance().stopTrying();
    m_connection = nullptr;
}

// --- The way in

void AuthorizationController::connectionChecked(const QString &address) {
    if (address.isEmpty()) {
        log.debug("Application can't connect to any given server address");
        return systemNotAvailable();
    }
    model()->connectionURL = address;
    model()->canConnect = true;
    if (!model()->needLogin)
        LoginEvent().dispatch();
    else if (model()->reqPass)
        emit signInOpened();
    else
        LoginEvent(true).dispatch();
}

void AuthorizationController::catchLoginEvent(const LoginEvent &event) {
    // A second tap on the button must not open a second connection.
    if (!model()->canConnect)
        return;
    QVariantList values{model()->userId(), model()->sessionId()};
    if (!PlayerType::isOnlineReplay())
        values += {"",
                   "",
                   event.anonym,
                   event.webPass,
                   clientInformation(),
                   FlexLocalizer::instance().selectedLocale()->idName(),
                   PlayerType::OS() + '#' + Const::VERSION};
    model()->wasError = false;
    m_connection =
        ConnectionService::getInstance().openConnection(model()->connectionURL, model()->roomName, values);
    PVAPI::setNetConnection(m_connection);
    model()->canConnect = false;
}

void AuthorizationController::connectionSuccess(const ConnectionEvent &) {
    if (PlayerType::isOnline()) {
        getSettingsParameter(AuthorizationModel::BLOCK_GUESTS);
        getSettingsParameter(AuthorizationModel::BLOCK_USERS);
    }
    emit signInClosed();
    model()->initializeComplete(true);
}

bool AuthorizationController::isOfThisRoom(const ConnectionEvent &event) const {
    return m_connection && event.object() && event.object()->netConnection() == m_connection;
}

// --- What can go wrong

// If the server has refused the sign-in, the participant has been told why already.
void AuthorizationController::connectionFailed(const ConnectionEvent &event) {
    if (isOfThisRoom(event) && !model()->wasError)
        systemNotAvailable();
}

void AuthorizationController::systemNotAvailable() {
    PreloaderEvent(PreloaderEvent::PRELOADER_TEXT, text("auth", "systemNotAvailable_header")).dispatch();
    SystemEvent(SystemEvent::CONNECTION_ERROR).dispatch();
    // The desktop client's start screen shows this by itself.
    if (PlayerType::isMobile())
        showMessage("systemNotAvailable", {}, false);
}

void AuthorizationController::authError(bool toLogin, const QString &code,
                                        const FurtherArguments &arguments) {
    QStringList texts;
    for (const QVariant &argument : arguments)
        texts.append(textOf(argument));
    model()->wasError = true;
    AuthError(toLogin, code, texts).dispatch();
}

void AuthorizationController::showAuthError(const AuthError &event) {
    showMessage(event.error, event.args, event.toLogin);
}

void AuthorizationController::showMessage(const QString &code, const QStringList &values, bool sameRoom) {
    QStringList safe;
    for (const QString &value : values)
        safe.append(withLineBreaksOnly(value));
    const QString known = text("auth", code + "_text").isNull() ? "unknown" : code;
    AlertEX::show(
        {.message = text("auth", known + "_text", safe),
         .title = text("auth", known + "_header"),
         .comesByItself = SystemEvent::isAllModulesInitialized, // a host has just thrown the participant out
         .okLabel = text("auth", sameRoom || PlayerType::isMobile() ? "btnOk" : "joinAnother"),
         .closeHandler = inThisRoom([this, sameRoom](AlertEX::Flag) { restartAuthorization(sameRoom); })});
}

void AuthorizationController::restartAuthorization(bool sameRoom) {
    model()->canConnect = !model()->connectionURL->isEmpty();
    emit backToStart(sameRoom);
}

// --- Who may sign in

void AuthorizationController::getSettingsParameter(const QString &name) {
    remoteCall("getSettingsParameter", {name},
               [this, name](const QVariant &value) { changeSettingsParameter(name, value.toString()); });
}

void AuthorizationController::setSettingsParameter(const AuthorizationSettingsEvent &event) {
    remoteCall("setSettingsParameter", {event.name, event.value});
}

void AuthorizationController::changeSettingsParameter(const QString &name, const QString &value) {
    if (name == AuthorizationModel::BLOCK_GUESTS)
        model()->blockGuests = value == "true";
    else if (name == AuthorizationModel::BLOCK_USERS)
        model()->blockUsers = value == "true";
}

} // namespace palvant::authorization
