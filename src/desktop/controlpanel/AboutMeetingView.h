#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::controlpanel {
class RoomDataVO;
}

namespace palvant::desktop {

// Which meeting this is, and when. How others come in stands in the invitation alone.
class AboutMeetingView final : public PopupGroupExtended {
    Q_OBJECT

public:
    // Without a record the server has told nothing.
    explicit AboutMeetingView(const std::shared_ptr<controlpanel::RoomDataVO> &roomData);

    static void showRoomInfo();
};

} // namespace palvant::desktop
