#include "lib/log/GlobalExceptionHandler.h"

#include "lib/log/Guard.h"
#include "platform/GuardedApplication.h"

namespace palvant {

GlobalExceptionHandler::GlobalExceptionHandler(std::vector<Action> handlerActions) {
    setFailureHandler([actions = std::move(handlerActions)](const Error &error) {
        for (const Action &action : actions)
            guarded(u"handlerAction", [&] { action(error); });
    });
    GuardedApplication::catcher = [] { guarded(u"event", [] { throw; }); };
}

GlobalExceptionHandler::~GlobalExceptionHandler() {
    GuardedApplication::catcher = {};
    setFailureHandler({});
}

void LogHandlerAction::operator()(const Error &error) const {
    m_logOnServer(m_prefix + " {0}.{1}: {2}:{3}. {4}... {5}",
                  {error.id(), error.message(), error.name(), error.id(), error.message(), error.stack()});
}

} // namespace palvant
