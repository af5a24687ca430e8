#pragma once

#include "core/access/ExtendedAccessStrategy.h"
#include "modules/permissions/model/PermissionVO.h"

namespace palvant::permissions {

// Lets the views of a class, or those of them with an id, follow the participant's own rights.
void allow(const QString &viewClass, const QString &id, const QStringList &rights,
           const QStringList &fields = BasicAccessStrategy::SHOWN,
           ExtendedAccessStrategy::Operation operation = ExtendedAccessStrategy::CONJUNCTION);

} // namespace palvant::permissions
