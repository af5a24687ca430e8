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

// Invites people by e-mail, and shows the link, password and code with which guests enter the room.
class InvitationView final : public PopupGroupExtended {
    Q_OBJECT

public:
    // The record is a null pointer if the server hasn't answered.
    explicit InvitationView(const std::shared_ptr<controlpanel::RoomDataVO> &roomData);

    // Opens the dialog, unless it is open already.
    static void getInvitation();

private:
    void build();
    QWidget *makeLetter();
    QWidget *makeLine(const QString &key, const QString &value);
    void send();

    const std::shared_ptr<controlpanel::RoomDataVO> m_roomData;
    TextAreaExtended *const emailsList;
    QButtonGroup *const regGroup;
};

} // namespace palvant::desktop
