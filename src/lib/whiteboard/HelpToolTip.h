#pragma once

#include <QLabel>

namespace palvant::whiteboard {

class WhiteBoard;

// A hint that follows the mouse over a board and says how to write a text there. It takes no input, and can
// reach beyond the board, since it is a child of the window. It deletes itself when a finger touches the
// screen, or when the mouse is released and the text tool isn't active any more.
class HelpToolTip final : public QLabel {
    Q_OBJECT

public:
    // `pointer` is a position on the screen. The board must live longer than the hint.
    HelpToolTip(const WhiteBoard &board, QWidget *window, QPointF pointer);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void place(QPointF pointer, int below);

    const WhiteBoard &m_board;
};

} // namespace palvant::whiteboard
