#include "platform/widgets/desktop/ScrollableContainer.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Words.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

namespace palvant {

static constexpr int step = 160;

ScrollableContainer::ScrollableContainer(QWidget *content, QWidget *parent)
    : QWidget(parent), m_view(new QWidget(this)), m_content(content),
      m_left(new ButtonWithIcon("chevron_left", word("scrollLeft"), this, "arrowButton")),
      m_right(new ButtonWithIcon("chevron_right", word("scrollRight"), this, "arrowButton")) {
    content->setParent(m_view);
    content->installEventFilter(this);
    for (ButtonWithIcon *arrow : {m_left, m_right}) {
        arrow->setFocusPolicy(Qt::NoFocus); // the keyboard goes to the parts, and the row scrolls to them
        arrow->setAutoRepeat(true);
        arrow->installEventFilter(this);
        connect(arrow, &QAbstractButton::clicked, this,
                [this, way = arrow == m_left ? -1 : 1] { scrollTo(m_value + way * dp(step)); });
    }
    // Only for the keyboard: a click must not move the part that is being clicked.
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget *, const QWidget *now) {
        if (now && window()->testAttribute(Qt::WA_KeyboardFocusChange) && m_content->isAncestorOf(now))
            reveal(now);
    });
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
}

QSize ScrollableContainer::sizeHint() const {
    return m_content->sizeHint();
}

QSize ScrollableContainer::minimumSizeHint() const {
    const int withArrows = 3 * m_left->sizeHint().width();
    return {std::min(withArrows, m_content->sizeHint().width()), m_content->minimumSizeHint().height()};
}

void ScrollableContainer::mark(QWidget *part, bool marked) {
    m_marked.removeAll(part);
    m_marked.removeAll(nullptr);
    if (marked)
        m_marked << part;
    place();
}

void ScrollableContainer::reveal(const QWidget *part) {
    const int left = part->mapTo(m_content, QPoint()).x();
    const int arrow = m_left->sizeHint().width();
    // If the part is too long to be seen as a whole, its beginning counts.
    scrollTo(std::min(std::max(m_value, left + part->width() + arrow - width()), std::max(0, left - arrow)));
}

void ScrollableContainer::scrollTo(int value) {
    m_value = value;
    place();
}

void ScrollableContainer::place() {
    const int whole = std::max(width(), m_content->sizeHint().width());
    m_value = std::clamp(m_value, 0, whole - width());
    // An arrow stays while the pointer is on it. Otherwise the next click would reach a part of the row, for
    // example the button that closes the last tab.
    m_left->setVisible(m_value > 0 || m_left->underMouse());
    m_right->setVisible(m_value < whole - width() || m_right->underMouse());
    const int left = m_left->isHidden() ? 0 : m_left->sizeHint().width();
    const int right = m_right->isHidden() ? 0 : m_right->sizeHint().width();
    m_left->setGeometry(0, 0, left, height());
    m_right->setGeometry(width() - right, 0, right, height());
    // The arrows lie over the row, so that the row doesn't move when an arrow appears.
    m_view->setGeometry(left, 0, width() - left - right, height());
    m_content->setGeometry(-m_value - left, 0, whole, height());

    const auto isLit = [this](auto isBeyond) {
        return std::ranges::any_of(m_marked, [&](const QPointer<QWidget> &part) {
            return part && isBeyond(part->mapTo(m_view, QPoint(part->width() / 2, 0)).x());
        });
    };
    const auto light = [](ButtonWithIcon *arrow, bool lit) {
        arrow->setStyleName(lit ? "litArrowButton" : "arrowButton");
        arrow->setAccessibleDescription(lit ? word("newMessages") : QString());
    };
    light(m_left, isLit([](int middle) { return middle < 0; }));
    light(m_right, isLit([this](int middle) { return middle > m_view->width(); }));
}

bool ScrollableContainer::event(QEvent *event) {
    if (event->type() == QEvent::LanguageChange) {
        m_left->setTip(word("scrollLeft"));
        m_right->setTip(word("scrollRight"));
    }
    if (event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest)
        place();
    return QWidget::event(event);
}

bool ScrollableContainer::eventFilter(QObject *object, QEvent *event) {
    if (object == m_content && event->type() == QEvent::LayoutRequest) {
        updateGeometry();
        place();
    } else if (object != m_content && event->type() == QEvent::Leave) {
        place();
    }
    return false;
}

void ScrollableContainer::wheelEvent(QWheelEvent *event) {
    const QPoint by =
        event->pixelDelta().isNull() ? event->angleDelta() * dp(step) / 120 : event->pixelDelta();
    scrollTo(m_value - (by.x() ? by.x() : by.y()));
}

} // namespace palvant
