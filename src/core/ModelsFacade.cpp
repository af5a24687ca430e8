#include "core/ModelsFacade.h"

#include "core/connection/NetConnectionManager.h"

namespace palvant {

rtmp::Connection *ModelsFacade::getNetConnection() {
    return NetConnectionManager::getInstance().getConnection();
}

} // namespace palvant
