#pragma once

#include "lib/clock/Clock.h"
#include "platform/widgets/Panel.h"

class QBoxLayout;

namespace palvant {
class ConnectionEvent;
class ImageEX;
} // namespace palvant

namespace palvant::desktop {

// The bar at the top of the room. Buttons for things that all participants share, such as the recording,
// change only after the server has answered.
class ControlPanelView final : public Panel {
    Q_OBJECT

public:
    ControlPanelView();

private:
    QWidget *makeLogo();
    void addOwnButtons(QBoxLayout *row);
    void addRoomButtons(QBoxLayout *row);
    QWidget *makeRecordButton();

    void askToLeave();
    void leaveConference();
    void connectionClosed(const ConnectionEvent &event);

    Timer m_patience{5000}; // if the server hasn't closed the connection by then, the client closes it
};

} // namespace palvant::desktop
