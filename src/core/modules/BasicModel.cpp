#include "core/modules/BasicModel.h"

namespace palvant {

void BasicModel::initializeComplete(bool force) {
    if (initialized && !force)
        return;
    initialized = true;
    emit initializeCompleted();
}

} // namespace palvant
