#include "lib/containers/TileLayoutEX.h"

namespace palvant {

QList<QPointF> TileResponder::coordinates() const {
    const double left = std::max(0.0, (container.width() - width * column) / 2);
    const double top = std::max(0.0, (container.height() - height * row) / 2);
    QList<QPointF> points;
    for (int r = 0; r < row; ++r) {
        for (int c = 0; c < column; ++c)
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
}

QLayoutItem *TileLayoutEX::itemAt(int index) const {
    return m_items.value(index);
}

QLayoutItem *TileLayoutEX::takeAt(int index) {
    return itemAt(index) ? m_items.takeAt(index) : nullptr;
}

QSize TileLayoutEX::minimumSize() const {
    return QSizeF(minElementWidth, minElementHeight).toSize().grownBy(contentsMargins());
}

void TileLayoutEX::setGeometry(const QRect &place) {
    QLayout::setGeometry(place);
    const QRect room = contentsRect();
    m_contentSize = m_items.isEmpty() ? room.size() : QSize(0, 0);

    QList<QLayoutItem *> shown = m_items;
    shown.removeIf([](QLayoutItem *item) { return item->isEmpty(); });
    m_tiling = calculate(room.size(), int(shown.size()));
    const QList<QPointF> points = m_tiling.coordinates();
    for (int i = 0; i < shown.size(); ++i) {
        const QRectF tile(points[i], QSizeF(m_tiling.width, m_tiling.height));
        // Both edges are rounded, so that no gap shows between neighbours.
        const QPoint from = tile.topLeft().toPoint();
        const QPoint to = tile.bottomRight().toPoint();
        shown[i]->setGeometry({room.topLeft() + from, QSize(to.x() - from.x(), to.y() - from.y())});
        m_contentSize =
            m_contentSize.expandedTo({int(std::ceil(tile.right())), int(std::ceil(tile.bottom()))});
    }
}

// Makes the tile larger until the rows no longer fit, then returns the last size at which they did.
TileResponder TileLayoutEX::calculate(const QSizeF &container, int elements) const {
    if (!elements)
        return {};
    TileResponder fit;
    double width = minElementWidth;
    bool shrinking = false;
    for (;;) {
        const double height = width * minElementHeight / minElementWidth;
        const int columns = std::clamp(int(container.width() / width), 1, elements);
        const int rows = (elements + columns - 1) / columns;
        const TileResponder tiling{width, height, rows, columns, container};
        const double excess = height * rows - container.height();
        if (width * columns > container.width() && width > minElementWidth) {
            width = std::max(width - 1, minElementWidth);
            shrinking = true;
        } else if (excess < 0) {
            if (shrinking)
                return fit;
            fit = tiling;
            width += stepSize;
        } else if (excess == 0 || width == minElementWidth) {
            return tiling;
        } else {
            width = std::max(width - stepSize, minElementWidth);
            shrinking = true;
        }
    }
}

} // namespace palvant
