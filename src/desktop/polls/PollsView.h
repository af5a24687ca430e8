#pragma once

#include "desktop/ResizableWindowExtended.h"

#include <QStackedWidget>

namespace palvant {
class Button;
class Label;
} // namespace palvant

namespace palvant::desktop {

class PollView;

// The window of the open poll. It always has the same size, and stays above the other windows.
class PollsView final : public ResizableWindowExtended {
    Q_OBJECT

public:
    explicit PollsView(const controlpanel::ViewSettingsPointer &settings);

    QSize sizeHint() const override { return {WIDTH, HEIGHT}; }

protected:
    void updateViewSettigns() override;

private:
    static constexpr int WIDTH = 400, HEIGHT = 500;

    void setTexts();
    void showPoll();
    void closePoll();
    void endPoll();

    QStackedWidget *const viewStack;
    Label *const m_noPoll;
    PollView *const pollVariantsView;
    Button *const m_listButton;
    Button *const m_closeButton;
};

} // namespace palvant::desktop
