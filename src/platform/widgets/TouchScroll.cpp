#include "platform/widgets/TouchScroll.h"

#include "platform/widgets/Theme.h"

#include <QScrollArea>
#include <QScroller>

namespace palvant {

namespace {

// A list marks the row that a finger rests on. If that finger goes on to scroll, it has chosen nothing: the
// marks of before come back.
class UnmarkedByScrolling final : public QObject {
public:
    explicit UnmarkedByScrolling(QAbstractItemView *view) : QObject(view), m_view(view) {
        view->viewport()->installEventFilter(this);
        connect(QScroller::scroller(view->viewport()), &QScroller::stateChanged, this,
                [this](QScroller::State state) {
                    if (state == QScroller::Dragging && m_isPressed)
                        restore();
                });
    }

protected:
    bool eventFilter(QObject *, QEvent *event) override {
        if (event->type() == QEvent::MouseButtonPress && m_view->selectionModel()) {
            m_isPressed = true;
            m_current = m_view->currentIndex();
            m_marked = m_view->selectionModel()->selection();
        } else if (event->type() == QEvent::MouseButtonRelease) {
            m_isPressed = false;
        }
        return false;
    }

private:
    void restore() {
        m_view->selectionModel()->setCurrentIndex(m_current, QItemSelectionModel::NoUpdate);
        m_view->selectionModel()->select(m_marked, QItemSelectionModel::ClearAndSelect);
    }

    QAbstractItemView *const m_view;
    bool m_isPressed = false;
    QPersistentModelIndex m_current;
    QItemSelection m_marked;
};

} // namespace

void scrollByTouch(QAbstractScrollArea *area) {
    if (auto *view = qobject_cast<QAbstractItemView *>(area)) {
        view->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
        view->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
        new UnmarkedByScrolling(view);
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
