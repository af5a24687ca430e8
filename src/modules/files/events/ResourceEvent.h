#pragma once

#include "lib/events/BasicEvent.h"

#include <QStringList>

namespace palvant::files {

// The participant has picked a resource.
class ResourceEvent final : public BasicEvent {
public:
    static inline const QString RESOURCE_SELECTED = "resourceEventResourceSelected";

    ResourceEvent(const QString &type, QStringList resources)
        : BasicEvent(type), resources(std::move(resources)) {}

    const QStringList resources; // ids
};

} // namespace palvant::files
