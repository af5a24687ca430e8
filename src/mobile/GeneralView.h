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

// The room: what is shared, the chat, or who takes part, beside those who broadcast. Its bars make room while
// nobody touches anything. Nothing moves while something is pressed.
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
    void shareRoom();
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
