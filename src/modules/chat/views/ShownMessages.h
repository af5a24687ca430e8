#pragma once

#include "lib/clock/Clock.h"
#include "modules/chat/model/Chat.h"
#include "modules/chat/model/ChatSettings.h"

namespace palvant::chat {

// A chat's messages without those that a moderator has hidden: only moderators, and who wrote them, see
// these. Changes are gathered for a moment, so that a busy chat leaves the screen time for all else.
class ShownMessages final : public QObject {
    Q_OBJECT

public:
    // With settings, moderators see hidden ones only while these say so.
    explicit ShownMessages(QObject *parent = nullptr, const ChatSettings *settings = nullptr);

    ObservableList<MessageVO> list;

    // Lists those of another chat; nullptr for none. What has the same id stays in its row.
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
