#include "core/connection/NetConnectionManager.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "lib/log/Guard.h"
#include "lib/log/LogUtil.h"
#include "lib/log/Secrets.h"
#include "platform/rtmp/Connection.h"

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.connection.NetConnectionManager");

ServerLog *serverLog = nullptr;
IConnectionManager *otherChannel = nullptr;

const QString failurePattern = " {0}.{1}: {2}:{3}. {4}... {5}";

// For a call that nobody waits for: the answer is only logged.
ExtendedResponder loggingResponder(const QString &call) {
    return {[call](const QVariant &answer) {
                if (answer.isValid())
                    log.info("{0} executed successfully", call);
                else
                    log.error("{0} returned error", call);
            },
            [call](const QVariant &error) { log.error("{0} returned error {1}", call, error); }};
}

rtmp::Connection::Answer guardedAnswer(const QString &name, const ExtendedResponder::Function &function) {
    if (!function)
        return {};
    return [name, function](const QVariant &value) { guarded(name, [&] { function(value); }); };
}

} // namespace

NetConnectionManager::~NetConnectionManager() {
    setConnection(nullptr);
}

IConnectionManager &NetConnectionManager::getInstance() {
    // Never deleted, since modules unregister here when the program ends.
    static IConnectionManager *const channel = new NetConnectionManager;
    return otherChannel ? *otherChannel : *channel;
}

void NetConnectionManager::setInstance(IConnectionManager *channel) {
    otherChannel = channel;
}

void NetConnectionManager::setServerLog(ServerLog *log) {
    serverLog = log;
}

ServerLog *NetConnectionManager::getServerLog() {
    return serverLog;
}

void NetConnectionManager::call(const QString &command, const ExtendedResponder &responder,
                                const QVariantList &arguments) {
    if (Logger::isHeard())
        log.info("Call from client: {0}. Responder: {1}. Arguments: {2}", command,
                 responder.isNone() ? "null" : "ExtendedResponder", Secrets::shown(arguments));
    send(command, responder, Secrets::revealed(arguments).toList());
}

void NetConnectionManager::send(const QString &command, const ExtendedResponder &responder,
                                const QVariantList &arguments) {
    if (!m_connection)
        return;
    const QString name = arguments.value(0).toString();
    const ExtendedResponder answering = responder.isNone() ? loggingResponder(name) : responder;
    m_connection->call(command, arguments, guardedAnswer(name, answering.result),
                       guardedAnswer(name, answering.status));
}

QVariant NetConnectionManager::clientCall(const QString &module, const QString &command,
                                          const QVariantList &arguments) {
    const Trail trail(command);
    // A copy, since the call may unregister the module.
    const CallbackTable receiver = m_receivers.value(module);
    try {
        if (Logger::isHeard() && !Const::EXLUDED_METHODS.contains(command))
            log.info("Call from server: {0}.{1}: {2}", module, command, receiver.shown(command, arguments));
        return run(receiver, command, arguments);
    } catch (const std::exception &exception) {
        const Error error = describe(exception);
        guarded(command, [&] { reportFailure(module, command, arguments, error); });
    } catch (...) {
        const Error error("Something was thrown that is no error");
        guarded(command, [&] { reportFailure(module, command, arguments, error); });
    }
    return {};
}

QVariant NetConnectionManager::run(const CallbackTable &receiver, const QString &command,
                                   const QVariantList &arguments) const {
    return receiver.call(command, arguments, command == "authError");
}

void NetConnectionManager::logFailure(const QString &module, const QString &command, const Error &error) {
    log.error("Client call error:" + failurePattern, module, command, error.name(), error.id(),
              error.message(), error.stack());
}

void NetConnectionManager::reportFailure(const QString &module, const QString &command,
                                         const QVariantList &arguments, const Error &error) const {
    if (!serverLog || !serverLog->isInitialized(module)) {
        log.info("Client call in not initialized module: {0}.{1}: {2}", module, command,
                 m_receivers.value(module).shown(command, arguments));
        return;
    }
    logFailure(module, command, error);
    serverLog->logOnServer(module,
                           (PlayerType::isMobile() ? "[MOBILE_ERROR]" : "[CLIENT_ERROR]") + failurePattern,
                           {module, command, error.name(), error.id(), error.message(), error.stack()});
}

void NetConnectionManager::setConnection(rtmp::Connection *connection) {
    if (m_connection && m_connection != connection)
        m_connection->setClient({}); // calls over the old connection no longer reach the room
    m_connection = connection;
    if (!connection)
        return;
    connection->setClient([this](const QString &method, const QVariantList &arguments) {
        if (method != "clientCall") // "startTransmit", "stopTransmit" and "close" have no effect
            return QVariant();
        return clientCall(arguments.value(0).toString(), arguments.value(1).toString(), arguments.mid(2));
    });
}

rtmp::Connection *NetConnectionManager::getConnection() const {
    return m_connection;
}

void NetConnectionManager::registerCallback(const QString &module, const CallbackTable &receiver) {
    if (!m_receivers.contains(module))
        m_receivers.insert(module, receiver);
}

void NetConnectionManager::unregisterCallback(const QString &module) {
    m_receivers.remove(module);
}

} // namespace palvant
