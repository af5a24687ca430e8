#pragma once

#include "mobile/MenuView.h"

class QBoxLayout;

namespace palvant {
class Button;
class ChooserActionBar;
class IdleTime;
class Label;
class SimpleToggleButton;
class ViewStackEX;
} // namespace palvant

namespace palvant::mobile {

class ChatView;
class ConferenceView;
class ShareView;
class SlidingBar;

// The room: one of the pages for shared content, chat and participants, and beside it the faces of those who
// broadcast. The bars slide away after some seconds without a touch. Nothing moves while a finger is down.
class GeneralView final : public MenuView {
    Q_OBJECT

public:
    GeneralView();

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    QWidget *makeBottomBar();
    bool isUpright() const { return height() > width(); }
    void setTexts();
    void showShare();
    void markChat();
    void divideSpace();
    void placeBars(bool areShown, bool atOnce = false);
    void placeFaces();
    void idle(int ticks);

    ChooserActionBar *menuBar;
    std::array<Button *, 3> buttons;
    QBoxLayout *middle, *shareControls;
    ViewStackEX *viewStack;
    ShareView *shareView;
    ChatView *chat;
    ConferenceView *conferenceGroup;
    SimpleToggleButton *conferenceButton;
    Label *nobodyOnAir;
    SlidingBar *topBar, *bottomBar;
    IdleTime *idleTime;
};

} // namespace palvant::mobile
