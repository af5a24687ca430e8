#include "shell/StartWatch.h"

#include "core/connection/ConnectionEvent.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesConfig.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"

namespace palvant::shell {

static constexpr double second = 1000;
static constexpr int patience = 20;

// The first module that has loaded is the one that signs in.
StartWatch::StartWatch() : m_looks(second) {
    StaticDispatcher &bus = StaticDispatcher::instance();
    for (const QString &end : {SystemEvent::ALL_MODULES_INITIALIZED, SystemEvent::CLEAR_ALL_MODULES})
        bus.subscribe(end, this, &StartWatch::end);
    bus.subscribe(ConnectionEvent::CLOSED, this, &StartWatch::end);
    connect(&ModulesConfig::instance(), &ModulesConfig::preloaderUpdate, this, &StartWatch::proceed);
    connect(&m_looks, &Timer::ticked, this, &StartWatch::look);
}

void StartWatch::proceed() {
    end();
    m_looks.start();
}

void StartWatch::end() {
    m_looks.stop();
    m_idle = 0;
    if (m_question)
        m_question->close();
}

void StartWatch::look() {
    const BasicModule *loading =
        ModulesConfig::instance().getModuleByName(ModulesConfig::currentLoadingModule());
    const bool isServersTurn = loading && !loading->controller()->waitsForParticipant();
    m_idle = isServersTurn ? m_idle + 1 : 0;
    if (m_idle < patience || (m_question && m_question->isOpen()))
        return;
    m_question = AlertEX::show({.message = text("auth", "slowStart_text"),
                                .title = text("auth", "slowStart_header"),
                                .buttons = AlertEX::OK | AlertEX::CANCEL,
                                .okLabel = text("auth", "slowStartWait"),
                                .cancelLabel = text("auth", "slowStartBack"),
                                .okHandler = [this] { m_idle = 0; },
                                .cancelHandler = [this] { emit backToStart(); }});
}

} // namespace palvant::shell
