#pragma once

#include "lib/clock/Clock.h"
#include "platform/widgets/Panel.h"

class QBoxLayout;

namespace palvant {
class ConnectionEvent;
class ImageEX;
} // namespace palvant

namespace palvant::desktop {

// The bar across the top of the room. What it switches for everybody shows what the server says, not what was
// clicked last.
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

    Timer m_patience{5000}; // with a server that does not end the connection
};

} // namespace palvant::desktop
