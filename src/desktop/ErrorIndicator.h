#pragma once

#include "platform/widgets/PopUp.h"
#include "platform/widgets/PressCapture.h"

#include <QVariantAnimation>

namespace palvant {
class LogPanelTarget;
}

namespace palvant::desktop {

// A dot that blinks red while there are faults in the log, and says how many. It can be moved; a double click
// takes it away.
class ErrorIndicator final : public PopUp {
    Q_OBJECT

public:
    // There is one at the most.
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
    QPointF m_percent; // of the window
    QVariantAnimation m_blink;
};

} // namespace palvant::desktop
