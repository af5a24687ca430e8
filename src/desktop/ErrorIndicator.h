#pragma once

#include "platform/widgets/PopUp.h"
#include "platform/widgets/PressCapture.h"

#include <QVariantAnimation>

namespace palvant {
class LogPanelTarget;
}

namespace palvant::desktop {

// A dot that blinks red if there are errors in the log. Its tip says how many. The dot can be moved, and a
// double click closes it.
class ErrorIndicator final : public PopUp {
    Q_OBJECT

public:
    // Opens the dot, unless it is open already.
    static void show(LogPanelTarget &log);

    void updatePopUpPosition() override;

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    explicit ErrorIndicator(LogPanelTarget &log);
    void showErrors(int errors);

    int m_errors = 0;
    PressCapture m_press{this};
    QPoint m_from;
    QPointF m_percent; // the place of the dot, in percent of the window's size
    QVariantAnimation m_blink;
};

} // namespace palvant::desktop
