#include "core/modules/BasicController.h"

#include "core/Const.h"
#include "core/PVAPI.h"
#include "core/connection/ConnectionEvent.h"
#include "core/connection/ConnectionObject.h"
#include "core/connection/NetConnectionManager.h"
#include "core/events/SystemEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/Secrets.h"
#include "lib/log/alog.h"

namespace palvant {

namespace {

// A warning is logged if certain commands are sent again within this time, in milliseconds.
constexpr int shortPeriod = 200;

} // namespace

BasicController::BasicController(QString moduleName, const QString &classText,
                                 std::shared_ptr<BasicModel> model)
    : log(LogUtil::getLogger(classText)), m_moduleName(std::move(moduleName)), m_model(std::move(model)) {
    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(ConnectionEvent::SUCCESS, this, &BasicController::connectionChanged);
    bus.subscribe(ConnectionEvent::CLOSED, this, &BasicController::connectionChanged);
    bus.subscribe(SystemEvent::CLEAR_ALL_MODULES, this, &BasicController::clearModelHandler, 5);
}

void BasicController::connectionChanged(const ConnectionEvent &event) {
    const rtmp::Connection *current = NetConnectionManager::getInstance().getConnection();
    const bool isCurrent = !event.object() || event.object()->netConnection() == current;
    if (event.type() == ConnectionEvent::SUCCESS && isCurrent)
        connectionSuccess(event);
    // If we have closed the connection ourselves, the channel has no connection any more.
    else if (event.type() == ConnectionEvent::CLOSED && (isCurrent || !current))
        connectionClosed(event);
}

void BasicController::remoteCall(const QString &command, const QVariantList &arguments, Function answered,
                                 Function failed) {
    warnOfRepetition(command);
    m_lastCommand = command;
    m_sinceLastCall.start();

    ExtendedResponder responder;
    if (answered || failed) {
        responder = {inThisRoom([this, command, answered, failed](const QVariant &answer) {
                         if (!answered) // nobody waits for the answer
                             return;
                         if (answer.isValid())
                             answered(answer);
                         else
                             callFailed(command, answer, failed);
                     }),
                     inThisRoom([this, command, arguments, failed](const QVariant &error) {
                         callFailed(command, Secrets::shownError(error, arguments), failed, error);
                     })};
    }
    NetConnectionManager::getInstance().call("main.call", responder,
                                             {m_moduleName + "." + command, QVariant(arguments)});
}

void BasicController::requestRecords(const QString &command, const QVariantList &arguments,
                                     std::function<void(ParamsReader &)> read, Function failed) {
    requestRecords(command, arguments, read, failed, Secrets::shown);
}

void BasicController::requestSecretRecords(const QString &command, const QVariantList &arguments,
                                           std::function<void(ParamsReader &)> read, Function failed) {
    requestRecords(command, arguments, read, failed,
                   [](const QVariant &answer) { return Secrets::shown(secret(answer)); });
}

void BasicController::requestRecords(const QString &command, const QVariantList &arguments,
                                     std::function<void(ParamsReader &)> read, Function failed, Shown shown) {
    const auto answered = [=, this](const QVariant &answer) {
        if (answer.typeId() != QMetaType::QVariantList)
            return callFailed(command, shown(answer), failed);
        if (Logger::isHeard())
            log.info("{0} returned {1}", command, shown(answer));
        ParamsReader in(answer.toList());
        read(in);
    };
    remoteCall(command, arguments, answered, failed);
}

void BasicController::sendChange(const QString &command, const QVariantList &arguments,
                                 const std::function<void(bool isAccepted)> &answered) {
    remoteCall(
        command, arguments, [answered](const QVariant &) { answered(true); },
        [answered](const QVariant &error) { answered(!error.isValid()); });
}

void BasicController::sendChange(const QString &command, const QVariantList &arguments,
                                 const std::shared_ptr<Record> &changed,
                                 const std::function<void(bool isAccepted)> &answered) {
    sendChange(command, arguments, [changed, change = changed->changeSent(), answered](bool isAccepted) {
        changed->changeAnswered(change, isAccepted);
        if (answered)
            answered(isAccepted);
    });
}

void BasicController::callFailed(const QString &command, const QVariant &shown, const Function &failed,
                                 const QVariant &error) {
    log.error("{0} returned error {1}", command, shown);
    if (failed)
        failed(error);
}

void BasicController::warnOfRepetition(const QString &command) {
    if (command == m_lastCommand && m_sinceLastCall.elapsed() < shortPeriod &&
        Const::CHECK_DOUBLE_CALL_METHODS.contains(m_moduleName + "." + command))
        logOnServer("[WARNING] Calling same method ({0}) within short period of time which is strange. "
                    "Last 20 messages from user log:\n{1}",
                    {command, PVAPI::getLogString(20)});
}

void BasicController::logOnServer(const QString &text, const QVariantList &values) {
    const QString line = Secrets::masked(filled(text, textsOf(values)));
    alog::debug(log.category(), line);
    remoteCall("logOnServer", {line});
}

} // namespace palvant
