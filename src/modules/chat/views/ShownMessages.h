#pragma once

#include "lib/clock/Clock.h"
#include "modules/chat/model/Chat.h"
#include "modules/chat/model/ChatSettings.h"

namespace palvant::chat {

// The messages of a chat that this participant may see. A hidden message is seen only by its author and by
// moderators. Changes are collected for a moment, so that a busy chat doesn't block the rest of the program.
class ShownMessages final : public QObject {
    Q_OBJECT

public:
    // With settings, a moderator sees hidden messages only in the mode MODE_MODERATION.
    explicit ShownMessages(QObject *parent = nullptr, const ChatSettings *settings = nullptr);

    ObservableList<MessageVO> list;

    // Shows the messages of another chat, or no messages for nullptr. A message whose id is in the list
    // already keeps its row.
    void setSource(const ObservableList<MessageVO> *messages);

private:
    void changed();
    void commit();

    const ChatSettings *const m_settings;
    const ObservableList<MessageVO> *m_source = nullptr;
    Timer m_timer{1000. / 30};
    bool m_isWaiting = false;
    bool m_isModerator = false;
};

} // namespace palvant::chat
