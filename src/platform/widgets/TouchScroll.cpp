#include "platform/widgets/TouchScroll.h"

#include <QScrollArea>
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

QScrollArea *scrollArea(QWidget *page) {
    auto *area = new QScrollArea;
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setAlignment(Qt::AlignHCenter);
    area->setFocusPolicy(Qt::NoFocus); // the keyboard moves from control to control, and the page follows
    area->setWidget(page);
    page->setAutoFillBackground(false);
    area->viewport()->setAutoFillBackground(false);
    scrollByTouch(area);
    return area;
}

} // namespace palvant
