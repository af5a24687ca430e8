/*
 * Watches the events of the whole application to keep a label near the mouse, and lets each event
 * go on to its receiver. A move places it, a press hides it, and a release shows it again or
 * deletes it, depending on the board's active tool.
 */
#include "lib/whiteboard/HelpToolTip.h"

#include "lib/texts/Resource.h"
#include "lib/whiteboard/WhiteBoard.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

#include <QGraphicsDropShadowEffect>

namespace palvant::whiteboard {

// Pixels.
static constexpr int edge = 10;
static constexpr int away = 6;

// The text function needs its namespace here, because QLabel has a text() of its own.
HelpToolTip::HelpToolTip(const WhiteBoard &board, QWidget *window, QPointF pointer)
    : QLabel(palvant::text("whiteboard", "labelToolTip"), window), m_board(board) {
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setMargin(edge);
    auto *shadow = new QGraphicsDropShadowEffect(this);
    shadow->setOffset(0, dp(theme::line));
    shadow->setBlurRadius(dp(theme::gap));
    setGraphicsEffect(shadow);
    // place reckons with the label's size, so this comes first.
    adjustSize();
    place(pointer, away);
    show();
    raise();
    qApp->installEventFilter(this);
}

// Puts the bottom edge `below` pixels under the pointer, or above it if negative. With the pointer
// at y 100, a height of 30 and -6, the top is at 64 and the bottom at 94. On the right, the label
// stops at the window's edge.
void HelpToolTip::place(QPointF pointer, int below) {
    const QPoint at = parentWidget()->mapFromGlobal(pointer.toPoint());
    move(std::min(at.x(), parentWidget()->width() - width()), at.y() - height() + below);
}

bool HelpToolTip::eventFilter(QObject *watched, QEvent *event) {
    // Qt delivers a mouse event to the window and then to a widget. Taking only the window's keeps
    // it from being handled twice.
    if (!watched->isWindowType())
        return false;
    if (event->type() == QEvent::MouseMove)
        place(static_cast<QMouseEvent *>(event)->globalPosition(), -away);
    else if (event->type() == QEvent::MouseButtonPress)
        hide();
    else if (event->type() == QEvent::TouchBegin)
        deleteLater();
    else if (event->type() == QEvent::MouseButtonRelease) {
        if (m_board.activeTool() && m_board.activeTool()->type == ToolsNames::TEXT)
            show();
        else
            deleteLater();
    }
    return false;
}

void HelpToolTip::paintEvent(QPaintEvent *event) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    paintPanel(painter, rect(), theme::raised, theme::radiusSmall);
    // Two painters must not be active on one widget, and QLabel opens its own.
    painter.end();
    QLabel::paintEvent(event);
}

} // namespace palvant::whiteboard
