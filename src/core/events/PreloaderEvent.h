#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

// How far the start of the room has come.
class PreloaderEvent final : public BasicEvent {
public:
    // Comes as a signal from ModulesConfig, not over the bus.
    static inline const QString PRELOADER_UPDATE = "preloaderUpdate";
    static inline const QString PRELOADER_TEXT = "preloaderEventText";

    explicit PreloaderEvent(const QString &type, QString text, int currentStep = 0, int totalSteps = 0)
        : BasicEvent(type), m_text(std::move(text)), m_currentStep(currentStep), m_totalSteps(totalSteps) {}

    const QString &text() const { return m_text; }
    int currentStep() const { return m_currentStep; }
    int totalSteps() const { return m_totalSteps; }

private:
    QString m_text;
    int m_currentStep;
    int m_totalSteps;
};

} // namespace palvant
