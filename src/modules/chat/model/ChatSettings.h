#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::chat {

// How the room moderates its chats, and how this participant wants to see them. Only the first field belongs
// to the room.
class ChatSettings final : public PlainRecord<ChatSettings> {
public:
    static inline const QString PREMODERATION = "preModeration", POSTMODERATION = "postModeration";
    static inline const QString MODE_MODERATION = "moderation", MODE_VIEW = "view";
    static inline const QString ALL_NOTIFICATIONS = "soundAndVisual", SOUND_NOTIFICATION = "onlySound",
                                VISUAL_NOTIFICATION = "onlyVisual", NO_NOTIFICATION = "noNotifications";

    ChatSettings() { clearInit(); }

    Field<QString> moderation{this, "moderation"};
    Field<QString> mode{this, "mode"}; // with MODE_MODERATION, moderators see hidden messages
    Field<bool> showTime{this, "showTime"};
    Field<bool> showSmiles{this, "showSmiles"};
    Field<QString> notifications{this, "notifications"};
    Field<int> fontSize{this, "fontSize"};
    Field<QString> fontName{this, "fontName"};
    auto fields() {
        return std::tie(moderation, mode, showTime, showSmiles, notifications, fontSize, fontName);
    }

    // Whether a new message is announced with a sound, and whether with a mark.
    bool hasSound() const {
        return notifications == ALL_NOTIFICATIONS || notifications == SOUND_NOTIFICATION;
    }
    bool hasMarks() const {
        return notifications == ALL_NOTIFICATIONS || notifications == VISUAL_NOTIFICATION;
    }

    void clearInit();
};

} // namespace palvant::chat
