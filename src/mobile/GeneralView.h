#pragma once

#include "mobile/MenuView.h"

namespace palvant {
class Button;
class ChooserActionBar;
class IdleTime;
class Label;
class ViewStackEX;
} // namespace palvant

namespace palvant::mobile {

class SlidingBar;

// The room: what is shared, the chat, and who takes part. Its bar makes room while nobody touches anything.
class GeneralView final : public MenuView {
    Q_OBJECT

public:
    GeneralView();

private:
    void setTexts();
    void showShare();
    void idle(int ticks);
    void setExpanded(bool isExpanded, bool atOnce = false);

    ChooserActionBar *menuBar;
    std::array<Button *, 3> buttons;
    SlidingBar *topBar;
    ViewStackEX *viewStack;
    Label *nothingShared;
    IdleTime *idleTime;
    bool expanded = false; // without the bar
};

} // namespace palvant::mobile
