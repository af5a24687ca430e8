/*
 * A mark that can be dragged over its parent, with an optional tip beside it while the mouse
 * button is down. The press remembers the grabbed point, moves keep that point under the mouse,
 * and the release reports the final position once.
 */
#include "lib/whiteboard/PointerMarker.h"

#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::whiteboard {

PointerMarker::PointerMarker(QWidget *parent) : QWidget(parent) {
    setCursor(Qt::OpenHandCursor);
    resize(sizeHint());
}

QSize PointerMarker::sizeHint() const {
    return {dp(theme::icon), dp(theme::icon)};
}

void PointerMarker::setTip(QWidget *tip) {
    // The marker owns its tip and deletes the earlier one. The new tip must be neither null nor
    // the present one.
    delete std::exchange(m_tip, tip);
    tip->setParent(this);
    tip->hide();
}

void PointerMarker::showTip(bool shown) {
    const QSize mark = sizeHint();
    if (m_tip) {
        m_tip->setVisible(shown);
        m_tip->adjustSize();
        m_tip->move(mark.width(), 0);
    }
    // A child is cut off at its parent's edge, so the marker grows: a mark of 20 by 20 and a tip
    // of 50 by 30 need 70 by 30.
    resize(m_tip && shown ? QSize(mark.width() + m_tip->width(), std::max(mark.height(), m_tip->height()))
                          : mark);
}

void PointerMarker::mousePressEvent(QMouseEvent *event) {
    m_grabbed = event->position().toPoint();
    showTip(true);
}

void PointerMarker::mouseMoveEvent(QMouseEvent *event) {
    // With the marker at x 100, grabbed at 5 and the mouse now at 12 inside it, the new x is 112 -
    // 5 = 107.
    move(mapToParent(event->position().toPoint()) - m_grabbed);
}

void PointerMarker::mouseReleaseEvent(QMouseEvent *) {
    showTip(false);
    emit moved(pos());
}

void PointerMarker::paintEvent(QPaintEvent *) {
    QPainter(this).drawPixmap(0, 0,
                              picture("share32_pointer_ico", theme::danger, sizeHint(), devicePixelRatioF()));
}

} // namespace palvant::whiteboard
