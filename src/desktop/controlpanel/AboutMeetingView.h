#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::controlpanel {
class RoomDataVO;
}

namespace palvant::desktop {

// The name and the times of the meeting. The links for guests are only in the InvitationView.
class AboutMeetingView final : public PopupGroupExtended {
    Q_OBJECT

public:
    // The record is a null pointer if the server hasn't answered: then the values stay empty.
    explicit AboutMeetingView(const std::shared_ptr<controlpanel::RoomDataVO> &roomData);

    static void showRoomInfo();
};

} // namespace palvant::desktop
