/*
 * Names the companion's statements as bus events: DrostelHandler picks one for a message and
 * dispatches it, and Companion subscribes to four of them.
 */
#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant::share {

// Something that the companion has said.
class DrostelEvent final : public BasicEvent {
public:
    static inline const QString DROSTEL_ENABLED = "desktopEventDrostelEnabled";
    static inline const QString WRONG_VERSION = "desktopEventDrostelWrongVersion";
    static inline const QString TRANSLATION_STARTED = "desktopEventTranslationStarted";
    static inline const QString TRANSLATION_STOPPED = "desktopEventTranslationStopped";
    // These two come from a CheckResultMessage; Companion doesn't subscribe to them.
    static inline const QString CONNECTION_PASSED = "desktopEventConnectionPassed";
    static inline const QString CONNECTION_FAILED = "desktopEventConnectionFailed";

    using BasicEvent::BasicEvent;
};

} // namespace palvant::share
