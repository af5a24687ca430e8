/*
 * Stands between the bridge and the event bus. Messages received from the bridge are sorted by
 * class, and a confirmation, status or check result becomes one DrostelEvent; others, such as the
 * bridge's notices, are ignored here. Outgoing messages pass straight to the bridge.
 */
#include "modules/share/companion/DrostelHandler.h"

#include "modules/share/companion/DrostelEvent.h"

namespace palvant::share {

static const Logger log = LogUtil::getLogger("drostel.DrostelHandler");

DrostelHandler::DrostelHandler() {
    log.debug("Drostel handler created");
    // Connected to the signal first, so that no notice about the attempt below is missed.
    connect(&Bridge::getInstance(), &Bridge::received, this, &DrostelHandler::handleMessage);
    Bridge::getInstance().connectToCompanion();
}

void DrostelHandler::send(const MessagePointer &message) {
    log.debug("Send drostel message: {0}", message->toString());
    Bridge::getInstance().sendMessage(message);
}

void DrostelHandler::handleMessage(const MessagePointer &message) {
    const auto confirm = std::dynamic_pointer_cast<ConfirmMessage>(message);
    const auto status = std::dynamic_pointer_cast<StatusMessage>(message);
    const auto check = std::dynamic_pointer_cast<CheckResultMessage>(message);
    if (!confirm && !status && !check)
        return;
    log.debug("Receive drostel message: {0}", message->toString());
    Bridge &bridge = Bridge::getInstance();
    // The same object goes back, so the uid is unchanged. This must precede the disconnecting
    // below.
    if (confirm && bridge.companion() == Bridge::Companion::Newer)
        send(confirm); // the newer companion waits for this answer
    // A companion that is closing raises no event, so Companion doesn't take it for ready.
    if (confirm && !confirm->isWrongVersion && confirm->isClosing)
        return bridge.disconnectFromCompanion();
    using Event = DrostelEvent;
    const QString &event =
        confirm  ? (confirm->isWrongVersion ? Event::WRONG_VERSION : Event::DROSTEL_ENABLED)
        : status ? (status->isOn ? Event::TRANSLATION_STARTED : Event::TRANSLATION_STOPPED)
                 : (check->connectionPassed ? Event::CONNECTION_PASSED : Event::CONNECTION_FAILED);
    Event(event).dispatch();
}

} // namespace palvant::share
