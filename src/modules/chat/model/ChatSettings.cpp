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

void ChatSettings::update(const ChatSettings &other) {
    moderation = other.moderation;
    mode = other.mode;
    showTime = other.showTime;
    showSmiles = other.showSmiles;
    notifications = other.notifications;
    fontSize = other.fontSize;
    fontName = other.fontName;
}

void ChatSettings::write(ParamsReader &out) const {
    out.writeString(moderation);
    out.writeString(mode);
    out.writeBoolean(showTime);
    out.writeBoolean(showSmiles);
    out.writeString(notifications);
    out.writeInt(fontSize);
    out.writeString(fontName);
}

void ChatSettings::read(ParamsReader &in) {
    moderation = in.readString();
    mode = in.readString();
    showTime = in.readBoolean();
    showSmiles = in.readBoolean();
    notifications = in.readString();
    fontSize = in.readInt();
    fontName = in.readString();
}

} // namespace palvant::chat
