#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

class MainEvent final : public BasicEvent {
public:
    static inline const QString INITCOMPLETE = "initComplete";

    explicit MainEvent(const QString &type) : BasicEvent(type) {}
};

} // namespace palvant
