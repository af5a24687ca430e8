#include "desktop/PopupManager.h"

#include "core/events/SystemEvent.h"
#include "core/session/TimeManager.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/Guard.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/PopUp.h"

namespace palvant::desktop {

static constexpr double closing = 100;

static PopupManager *theOne = nullptr;

PopupManager &PopupManager::getInstance() {
    Q_ASSERT(theOne);
    return *theOne;
}

PopupManager::PopupManager() {
    theOne = this;
    StaticDispatcher::instance().subscribe(SystemEvent::CLEAR_ALL_MODULES, this, &PopupManager::roomLeft);
}

PopupManager::~PopupManager() {
    theOne = nullptr;
}

void PopupManager::showView(std::function<PopUp *()> make, bool modal) {
    processContentOperation({"addPopup", [make, modal] { make()->open(nullptr, modal); }, 1});
}

void PopupManager::hideView(PopUp *view) {
    processContentOperation({"closePopupView",
                             [view = QPointer(view)] {
                                 if (view)
                                     view->close();
                             },
                             closing});
}

void PopupManager::processContentOperation(ContentOperation operation) {
    m_operationsQueue.push_back(std::move(operation));
    if (!m_isRunning)
        handleNextContentOperation();
}

void PopupManager::handleNextContentOperation() {
    m_isRunning = !m_operationsQueue.empty();
    if (!m_isRunning) {
        emit operationStackIsEmpty();
        return;
    }
    const ContentOperation operation = std::move(m_operationsQueue.front());
    m_operationsQueue.pop_front();
    // The next operation never runs within this call, but after a pause.
    TimeManager::instance().subscribe(this, &PopupManager::handleNextContentOperation, operation.rest);
    if (!guarded(operation.name, operation.execute))
        AlertEX::show({.message = text("desktop", "dialogFailed"), .title = text("alerts", "titleError")});
}

} // namespace palvant::desktop
