#include "core/modules/ModulesConfig.h"

#include "core/events/SystemEvent.h"
#include "core/modules/ModulesNames.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/Guard.h"
#include "lib/log/LogUtil.h"
#include "lib/texts/Resource.h"

namespace palvant {

namespace {

ModulesConfig *theOne = nullptr;

BasicModule *find(const QList<BasicModule *> &modules, const QString &name) {
    const auto module = std::ranges::find(modules, name, &BasicModule::getName);
    return module == modules.end() ? nullptr : *module;
}

} // namespace

ModulesConfig::ModulesConfig(QList<BasicModule *> modules) : m_modulesList(std::move(modules)) {
    Q_ASSERT(!theOne);
    theOne = this;
    StaticDispatcher::instance().subscribe(SystemEvent::MODULE_LOADED, this, &ModulesConfig::moduleLoaded);
    NetConnectionManager::setServerLog(this);
}

ModulesConfig::~ModulesConfig() {
    NetConnectionManager::setServerLog(nullptr);
    theOne = nullptr;
}

ModulesConfig &ModulesConfig::instance() {
    Q_ASSERT(theOne);
    return *theOne;
}

void ModulesConfig::initModules(const QStringList &names, const QVariantMap &params) {
    m_names = names;
    m_params = params;
    reloadModules();
}

void ModulesConfig::reloadModules() {
    m_loadedCount = 0;
    m_running.clear();
    m_queue.clear();
    s_currentLoadingModule.clear();
    try {
        for (BasicModule *module : m_modulesList) {
            if (m_names.isEmpty() || m_names.contains(module->getName())) {
                m_running.push_back(module);
                module->init(m_params);
            } else {
                module->uninit();
            }
        }
    } catch (...) {
        m_running = m_modulesList;
        clearData();
        m_running.clear();
        throw;
    }
    m_queue = m_running;
    m_isLoading = true;
    loadData();
}

void ModulesConfig::loadData() {
    SystemEvent(SystemEvent::MAIN_VIEW_LOADED).dispatch();
    loadNextModule();
}

void ModulesConfig::clearData() {
    m_isLoading = false;
    m_queue.clear();
    for (BasicModule *module : m_running)
        module->uninit();
    SystemEvent(SystemEvent::CLEAR_ALL_MODULES).dispatch();
}

void ModulesConfig::rewind() {
    s_isRewinding = true;
    clearData();
    s_isRewinding = false;
    reloadModules();
}

// A module may have its data before its getData() returns. Then the next module is started from inside that
// call.
void ModulesConfig::loadNextModule() {
    if (!m_isLoading)
        return;
    if (m_queue.isEmpty()) {
        m_isLoading = false;
        SystemEvent::isAllModulesInitialized = true;
        SystemEvent(SystemEvent::ALL_MODULES_INITIALIZED).dispatch();
        return;
    }
    BasicModule *module = m_queue.takeFirst();
    debugOutput("Loading " + module->getName());
    s_currentLoadingModule = module->getName();
    guarded(s_currentLoadingModule, [module] { module->controller()->getData(); });
}

void ModulesConfig::moduleLoaded(const SystemEvent &event) {
    debugOutput("Ready " + event.moduleName());
    if (!m_isLoading || event.moduleName() != s_currentLoadingModule)
        return;
    ++m_loadedCount;
    emit preloaderUpdate(PreloaderEvent(PreloaderEvent::PRELOADER_UPDATE, text("all", "modulesLoading"),
                                        m_loadedCount, int(m_running.size())));
    loadNextModule();
}

BasicModule *ModulesConfig::getModuleByName(const QString &name) {
    return name == ModulesNames::MAIN ? &m_main : find(m_running, name);
}

bool ModulesConfig::isInitialized(const QString &name) const {
    const BasicModule *module = find(m_running, name);
    return module && module->model()->initialized;
}

void ModulesConfig::logOnServer(const QString &name, const QString &message, const QVariantList &values) {
    if (BasicModule *module = find(m_modulesList, name))
        module->controller()->logOnServer(message, values);
}

} // namespace palvant
