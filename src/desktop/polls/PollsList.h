#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant {
class DataGrid;
}

namespace palvant::polls {
class PollEvent;
}

namespace palvant::desktop {

// The list of the room's polls. The host opens one for everybody, or writes a new one.
class PollsList final : public PopupGroupExtended {
    Q_OBJECT

public:
    PollsList();

    static void openList();

private:
    void pollSelected(const polls::PollEvent &event);

    DataGrid *const pollList;
};

} // namespace palvant::desktop
