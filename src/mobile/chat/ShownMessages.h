#pragma once

#include "lib/clock/Clock.h"
#include "modules/chat/model/Chat.h"

namespace palvant::mobile {

// A chat's messages without those that a moderator has hidden: only moderators, and who wrote them, see
// these. Changes are gathered for a moment, so that a busy chat leaves the screen time for all else.
class ShownMessages final : public QObject {
    Q_OBJECT

public:
    explicit ShownMessages(QObject *parent = nullptr);

    ObservableList<chat::MessageVO> list;

    // Lists those of another chat; nullptr for none. What has the same id stays in its row.
    void setSource(const ObservableList<chat::MessageVO> *messages);

private:
    void changed();
    void commit();

    const ObservableList<chat::MessageVO> *m_source = nullptr;
    Timer m_timer{1000. / 30};
    bool m_isWaiting = false;
    bool m_isModerator = false;
};

} // namespace palvant::mobile
