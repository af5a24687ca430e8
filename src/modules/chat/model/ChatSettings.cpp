#include "modules/chat/model/ChatSettings.h"

namespace palvant::chat {

void ChatSettings::clearInit() {
    moderation = POSTMODERATION;
    mode = MODE_VIEW;
    showTime = true;
    showSmiles = true;
    notifications = ALL_NOTIFICATIONS;
    fontSize = 11;
    fontName = "Verdana";
}

} // namespace palvant::chat
