#include "core/PVAPI.h"

#include "core/modules/ModulesConfig.h"
#include "core/modules/ModulesNames.h"
#include "lib/log/LogTargets.h"

namespace palvant {

void PVAPI::initModules(const QStringList &names, const QVariantMap &params) {
    ModulesConfig::instance().initModules(names, params);
}

void PVAPI::loadData() {
    ModulesConfig::instance().loadData();
}

void PVAPI::reloadModules() {
    ModulesConfig::instance().reloadModules();
}

void PVAPI::clearData() {
    ModulesConfig::instance().clearData();
}

void PVAPI::rewindModules() {
    ModulesConfig::instance().rewind();
}

BasicModule *PVAPI::getModuleByName(const QString &name) {
    return ModulesConfig::instance().getModuleByName(name);
}

void PVAPI::logOnServer(const QString &text, const QVariantList &values) {
    // There is no server's log while the program starts or ends, and an error can happen then, too.
    if (ServerLog *log = NetConnectionManager::getServerLog())
        log->logOnServer(ModulesNames::CONTROL_PANEL, text, values);
}

QString PVAPI::getLogString(int lines) {
    const LogPanelTarget *log = LogPanelTarget::instance();
    return log ? log->getLogString("\n", lines) : "No log can be found!";
}

rtmp::Connection *PVAPI::getNetConnection() {
    return NetConnectionManager::getInstance().getConnection();
}

void PVAPI::setNetConnection(rtmp::Connection *connection) {
    NetConnectionManager::getInstance().setConnection(connection);
}

} // namespace palvant
