#include "core/modules/BasicModel.h"

#include "core/PlayerType.h"

namespace palvant {

void BasicModel::setParams(const QVariantMap &params) {
    m_params = params.isEmpty() ? PlayerType::runtime().startParameters : params;
}

void BasicModel::initializeComplete(bool force) {
    if (initialized && !force)
        return;
    initialized = true;
    emit initializeCompleted();
}

} // namespace palvant
