#include "lib/containers/TileLayoutEX.h"

namespace palvant {

// Makes the tile larger until the rows no longer fit, then returns the last size at which they did.
TileResponder TileResponder::calculate(const QSizeF &container, int elements, const QSizeF &smallest,
                                       double step) {
    if (!elements)
        return {};
    TileResponder fit;
    double width = smallest.width();
    bool shrinking = false;
    for (;;) {
        const double height = width * smallest.height() / smallest.width();
        const int most = std::clamp(int(container.width() / width), 1, elements);
        const int rows = (elements + most - 1) / most;
        const int columns = (elements + rows - 1) / rows; // three and two look better than four and one
        const TileResponder tiling{width, height, rows, columns, container, elements};
        const double excess = height * rows - container.height();
        if (width * columns > container.width() && width > smallest.width()) {
            width = std::max(width - 1, smallest.width());
            shrinking = true;
        } else if (excess < 0) {
            if (shrinking)
                return fit;
            fit = tiling;
            width += step;
        } else if (excess == 0 || width == smallest.width()) {
            return tiling;
        } else {
            width = std::max(width - step, smallest.width());
            shrinking = true;
        }
    }
}

QList<QPointF> TileResponder::coordinates() const {
    const double top = std::max(0.0, (container.height() - height * row) / 2);
    QList<QPointF> points;
    for (int r = 0; r < row; ++r) {
        const int inRow = std::min(column, elements - r * column);
        const double left = std::max(0.0, (container.width() - width * inRow) / 2);
        for (int c = 0; c < inRow; ++c)
            points << QPointF(left + c * width, top + r * height);
    }
    return points;
}

TileLayoutEX::TileLayoutEX(QWidget *parent) : QLayout(parent) {
    setContentsMargins(0, 0, 0, 0);
}

TileLayoutEX::~TileLayoutEX() {
    qDeleteAll(m_items);
}

void TileLayoutEX::addItem(QLayoutItem *item) {
    m_items << item;
    invalidate();
}

QLayoutItem *TileLayoutEX::itemAt(int index) const {
    return m_items.value(index);
}

QLayoutItem *TileLayoutEX::takeAt(int index) {
    if (!itemAt(index))
        return nullptr;
    invalidate();
    return m_items.takeAt(index);
}

QSize TileLayoutEX::minimumSize() const {
    return QSizeF(minElementWidth, minElementHeight).toSize().grownBy(contentsMargins());
}

QList<QLayoutItem *> TileLayoutEX::shownItems() const {
    QList<QLayoutItem *> shown = m_items;
    shown.removeIf([](QLayoutItem *item) { return item->isEmpty(); });
    return shown;
}

TileResponder TileLayoutEX::calculate(const QSizeF &container) const {
    return TileResponder::calculate(container, int(shownItems().size()), {minElementWidth, minElementHeight},
                                    stepSize);
}

int TileLayoutEX::heightForWidth(int width) const {
    const QMargins margins = contentsMargins();
    const TileResponder least = calculate(QSizeF(width - margins.left() - margins.right(), 0));
    return int(std::ceil(least.height * least.row)) + margins.top() + margins.bottom();
}

void TileLayoutEX::setGeometry(const QRect &place) {
    QLayout::setGeometry(place);
    const QRect room = contentsRect();
    m_contentSize = m_items.isEmpty() ? room.size() : QSize(0, 0);

    const QList<QLayoutItem *> shown = shownItems();
    m_tiling = calculate(room.size());
    const QList<QPointF> points = m_tiling.coordinates();
    for (int i = 0; i < shown.size(); ++i) {
        const QRectF tile(points[i], QSizeF(m_tiling.width, m_tiling.height));
        // Both edges are rounded, so that no other gap shows between neighbours.
        const QPoint from = tile.topLeft().toPoint();
        const QPoint to = tile.bottomRight().toPoint();
        shown[i]->setGeometry(
            {room.topLeft() + from, QSize(to.x() - from.x() - gap, to.y() - from.y() - gap)});
        m_contentSize =
            m_contentSize.expandedTo({int(std::ceil(tile.right())), int(std::ceil(tile.bottom()))});
    }
}

} // namespace palvant
