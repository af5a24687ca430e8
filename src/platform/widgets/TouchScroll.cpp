#include "platform/widgets/TouchScroll.h"

#include <QScroller>

namespace palvant {

void scrollByTouch(QAbstractScrollArea *area) {
    if (auto *view = qobject_cast<QAbstractItemView *>(area)) {
        view->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
        view->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
    }
    QScroller::grabGesture(area->viewport(), QScroller::LeftMouseButtonGesture);
    QScrollerProperties properties = QScroller::scroller(area->viewport())->scrollerProperties();
    for (auto overshoot :
         {QScrollerProperties::HorizontalOvershootPolicy, QScrollerProperties::VerticalOvershootPolicy})
        properties.setScrollMetric(overshoot, QScrollerProperties::OvershootAlwaysOff);
    QScroller::scroller(area->viewport())->setScrollerProperties(properties);
}

} // namespace palvant
