#include "shell/StartWatch.h"

#include "core/connection/ConnectionEvent.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesConfig.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/events/AuthError.h"
#include "modules/authorization/events/LoginEvent.h"

namespace palvant::shell {

static constexpr double second = 1000;
static constexpr int patience = 20;

StartWatch::StartWatch() : m_everySecond(second) {
    StaticDispatcher &bus = StaticDispatcher::instance();
    for (const QString &step : {SystemEvent::MAIN_VIEW_LOADED, authorization::LoginEvent::LOGIN})
        bus.subscribe(step, this, &StartWatch::proceed);
    for (const QString &end :
         {SystemEvent::ALL_MODULES_INITIALIZED, SystemEvent::CLEAR_ALL_MODULES, SystemEvent::CONNECTION_ERROR,
          authorization::AuthError::ERROR, ConnectionEvent::CLOSED})
        bus.subscribe(end, this, &StartWatch::end);
    connect(&ModulesConfig::instance(), &ModulesConfig::preloaderUpdate, this, &StartWatch::proceed);
    connect(&m_everySecond, &Timer::ticked, this, &StartWatch::check);
}

void StartWatch::proceed() {
    end();
    m_everySecond.start();
}

void StartWatch::end() {
    m_everySecond.stop();
    m_idle = 0;
    if (m_question)
        m_question->close();
}

void StartWatch::check() {
    const BasicModule *loading =
        ModulesConfig::instance().getModuleByName(ModulesConfig::currentLoadingModule());
    const bool isServersTurn = loading && !loading->controller()->waitsForParticipant();
    m_idle = isServersTurn ? m_idle + 1 : 0;
    if (m_idle < patience || (m_question && m_question->isOpen()))
        return;
    m_question = AlertEX::show({.message = text("auth", "slowStart_text"),
                                .title = text("auth", "slowStart_header"),
                                .comesByItself = true,
                                .buttons = AlertEX::OK | AlertEX::CANCEL,
                                .okLabel = text("auth", "slowStartWait"),
                                .cancelLabel = text("auth", "slowStartBack"),
                                .okHandler = [this] { m_idle = 0; },
                                .cancelHandler = [this] { emit backToStart(); }});
}

} // namespace palvant::shell
