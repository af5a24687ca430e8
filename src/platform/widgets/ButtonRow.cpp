#include "platform/widgets/ButtonRow.h"

namespace palvant {

ButtonRow::~ButtonRow() {
    qDeleteAll(m_items);
}

QList<QLayoutItem *> ButtonRow::shown() const {
    QList<QLayoutItem *> items = m_items;
    items.removeIf([](QLayoutItem *item) { return item->isEmpty(); });
    return items;
}

QSize ButtonRow::sizeHint() const {
    QSize size(0, 0);
    for (QLayoutItem *item : shown()) {
        const QSize one = item->sizeHint();
        size = {size.width() + (size.isEmpty() ? 0 : spacing()) + one.width(),
                std::max(size.height(), one.height())};
    }
    return size;
}

QSize ButtonRow::minimumSize() const {
    QSize size(0, 0);
    for (QLayoutItem *item : shown())
        size = size.expandedTo(item->minimumSize());
    return size;
}

int ButtonRow::heightForWidth(int width) const {
    const int count = int(shown().size());
    const QSize line = sizeHint();
    return count < 2 || line.width() <= width ? line.height()
                                              : count * line.height() + (count - 1) * spacing();
}

void ButtonRow::setGeometry(const QRect &place) {
    QLayout::setGeometry(place);
    const QSize line = sizeHint();
    const bool fits = line.width() <= place.width();
    QRect rest = place;
    const auto items = shown();
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        const int width = fits ? (*item)->sizeHint().width() : place.width();
        (*item)->setGeometry(
            QStyle::visualRect(parentWidget()->layoutDirection(), place,
                               {rest.right() + 1 - width, rest.top(), width, line.height()}));
        if (fits)
            rest.setRight(rest.right() - width - spacing());
        else
            rest.setTop(rest.top() + line.height() + spacing());
    }
}

} // namespace palvant
