#include "platform/widgets/TouchScroll.h"

#include "platform/widgets/Theme.h"

#include <QScrollArea>
#include <QScroller>

namespace palvant {

namespace {

// A list marks a row as soon as a finger rests on it. If the finger then leaves the screen on another row, it
// was no tap: nothing is chosen, and the rows that were marked before are marked again.
class MarkedByTaps final : public QObject {
public:
    explicit MarkedByTaps(QAbstractItemView *view) : QObject(view), m_view(view) {
        view->viewport()->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *, QEvent *event) override {
        const auto rowUnder = [&] {
            return m_view->indexAt(static_cast<QMouseEvent *>(event)->position().toPoint());
        };
        if (event->type() == QEvent::MouseButtonPress && m_view->selectionModel()) {
            m_isPressed = true;
            m_pressed = rowUnder();
            m_current = m_view->currentIndex();
            m_marked = m_view->selectionModel()->selection();
        } else if (event->type() == QEvent::MouseButtonRelease && std::exchange(m_isPressed, false)) {
            if (rowUnder() != m_pressed)
                restore();
        }
        // The mark doesn't follow the finger. If the press has opened a menu, the release never comes here.
        return m_isPressed && event->type() == QEvent::MouseMove &&
               static_cast<QMouseEvent *>(event)->buttons();
    }

private:
    void restore() {
        const bool scrolls = m_view->hasAutoScroll();
        m_view->setAutoScroll(false); // the current row may be far away
        m_view->selectionModel()->setCurrentIndex(m_current, QItemSelectionModel::NoUpdate);
        m_view->selectionModel()->select(m_marked, QItemSelectionModel::ClearAndSelect);
        m_view->setAutoScroll(scrolls);
    }

    QAbstractItemView *const m_view;
    bool m_isPressed = false;
    QPersistentModelIndex m_pressed;
    QPersistentModelIndex m_current;
    QItemSelection m_marked;
};

} // namespace

void scrollByTouch(QAbstractScrollArea *area) {
    if (auto *view = qobject_cast<QAbstractItemView *>(area)) {
        view->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
        view->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
        new MarkedByTaps(view);
    }
    // A mouse scrolls with its wheel. Its drags and double clicks are for the list.
    QScroller::grabGesture(area->viewport(), theme::density() == theme::Density::Mouse
                                                 ? QScroller::TouchGesture
                                                 : QScroller::LeftMouseButtonGesture);
    QScrollerProperties properties = QScroller::scroller(area->viewport())->scrollerProperties();
    for (auto overshoot :
         {QScrollerProperties::HorizontalOvershootPolicy, QScrollerProperties::VerticalOvershootPolicy})
        properties.setScrollMetric(overshoot, QScrollerProperties::OvershootAlwaysOff);
    QScroller::scroller(area->viewport())->setScrollerProperties(properties);
}

// Asks for enough room to show its whole page. Qt's own scroll area asks only for a few lines. When a soft
// keyboard takes some of the room, the field that is being filled in stays in sight.
class PageScroller final : public QScrollArea {
public:
    QSize sizeHint() const override {
        const QSize frame(2 * frameWidth(), 2 * frameWidth());
        QSize page = widget() ? widget()->sizeHint() : QSize();
        if (widget() && widget()->hasHeightForWidth())
            page.setHeight(widget()->heightForWidth(std::max(page.width(), width())));
        return page + frame;
    }

protected:
    void resizeEvent(QResizeEvent *event) override {
        QScrollArea::resizeEvent(event);
        if (event->size().height() < event->oldSize().height())
            QTimer::singleShot(0, this, &PageScroller::showField); // when the page has its new height, too
    }

private:
    void showField() {
        QWidget *const field = widget() ? widget()->focusWidget() : nullptr;
        if (field && field->testAttribute(Qt::WA_InputMethodEnabled))
            ensureWidgetVisible(field);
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
