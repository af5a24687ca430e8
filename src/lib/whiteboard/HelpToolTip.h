#pragma once

#include <QLabel>

namespace palvant::whiteboard {

class WhiteBoard;

// Goes beside the mouse over a board and tells how a text is written there. It lies over the whole window,
// and all input goes through it. It ends by itself when the mouse is let go with another tool, and with a
// touch.
class HelpToolTip final : public QLabel {
    Q_OBJECT

public:
    // At a place on the screen. The board has to outlive it.
    HelpToolTip(const WhiteBoard &board, QWidget *window, QPointF pointer);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void place(QPointF pointer, int below);

    const WhiteBoard &m_board;
};

} // namespace palvant::whiteboard
