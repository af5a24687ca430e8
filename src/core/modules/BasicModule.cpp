#include "core/modules/BasicModule.h"

#include "core/connection/NetConnectionManager.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesConfig.h"

namespace palvant {

BasicModule::BasicModule(std::unique_ptr<BasicController> controller) : m_controller(std::move(controller)) {
    connect(model(), &BasicModel::initializeCompleted, this, &BasicModule::dispatchInitialized);
}

BasicModule::~BasicModule() {
    NetConnectionManager::getInstance().unregisterCallback(getName());
}

void BasicModule::init(const QVariantMap &params) {
    m_isEnabled = true;
    model()->setParams(params);
    NetConnectionManager::getInstance().registerCallback(getName(), m_controller->callbacks());
}

void BasicModule::uninit() {
    m_isEnabled = false;
    m_controller->leaveRoom();
    model()->clearModel();
    NetConnectionManager::getInstance().unregisterCallback(getName());
}

// If it isn't this module's turn to load, or if the participant has left the room, the notice doesn't count.
// The model can give it again later.
void BasicModule::dispatchInitialized() {
    if (m_isEnabled && getName() == ModulesConfig::currentLoadingModule())
        SystemEvent(SystemEvent::MODULE_LOADED, getName()).dispatch();
    else
        model()->initialized = false;
}

} // namespace palvant
