#include "core/modules/BasicModel.h"

namespace palvant {

void BasicModel::setParams(const QVariantMap &params) {
    m_params = params;
}

void BasicModel::initializeComplete(bool force) {
    if (initialized && !force)
        return;
    initialized = true;
    emit initializeCompleted();
}

} // namespace palvant
