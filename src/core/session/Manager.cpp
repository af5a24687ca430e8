#include "core/session/Manager.h"

#include "core/session/TimeManager.h"

namespace palvant {

void Manager::dispatchInitialized(const QString &error) {
    m_status = error.isNull() ? STATUS_INITIALIZED : STATUS_ERROR;
    m_faultDescription = error;
    TimeManager::instance().subscribe(this, &Manager::managerInitialized);
}

} // namespace palvant
