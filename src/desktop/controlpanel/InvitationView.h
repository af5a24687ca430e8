#pragma once

#include "desktop/PopupGroupExtended.h"

class QButtonGroup;

namespace palvant {
class TextAreaExtended;
}

namespace palvant::controlpanel {
class RoomDataVO;
}

namespace palvant::desktop {

// Invites people by e-mail, and shows a host what else leads them into the room.
class InvitationView final : public PopupGroupExtended {
    Q_OBJECT

public:
    // Without a record the server has told nothing.
    explicit InvitationView(const std::shared_ptr<controlpanel::RoomDataVO> &roomData);

    // Opens it, unless it is open.
    static void getInvitation();

private:
    void build();
    QWidget *makeLetter();
    QWidget *makeLine(const QString &key, const QString &value);
    bool checkedEmails() const;
    void send();

    const std::shared_ptr<controlpanel::RoomDataVO> m_roomData;
    TextAreaExtended *const emailsList;
    QButtonGroup *const regGroup;
};

} // namespace palvant::desktop
