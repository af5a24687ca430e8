#include "platform/widgets/TouchScroll.h"

#include "platform/widgets/Theme.h"

#include <QScrollArea>
#include <QScroller>

namespace palvant {

void scrollByTouch(QAbstractScrollArea *area) {
    if (auto *view = qobject_cast<QAbstractItemView *>(area)) {
        view->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
        view->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
    }
    // A mouse has a wheel; what it drags or clicks twice is for the list.
    QScroller::grabGesture(area->viewport(), theme::density() == theme::Density::Mouse
                                                 ? QScroller::TouchGesture
                                                 : QScroller::LeftMouseButtonGesture);
    QScrollerProperties properties = QScroller::scroller(area->viewport())->scrollerProperties();
    for (auto overshoot :
         {QScrollerProperties::HorizontalOvershootPolicy, QScrollerProperties::VerticalOvershootPolicy})
        properties.setScrollMetric(overshoot, QScrollerProperties::OvershootAlwaysOff);
    QScroller::scroller(area->viewport())->setScrollerProperties(properties);
}

// Would like to show all of its page. Qt's own one is content with a few lines.
class PageScroller final : public QScrollArea {
public:
    QSize sizeHint() const override {
        const QSize frame(2 * frameWidth(), 2 * frameWidth());
        QSize page = widget() ? widget()->sizeHint() : QSize();
        if (widget() && widget()->hasHeightForWidth())
            page.setHeight(widget()->heightForWidth(std::max(page.width(), width())));
        return page + frame;
    }
};

QScrollArea *scrollArea(QWidget *page) {
    auto *area = new PageScroller;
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
