#pragma once

#include <QLayout>

#include <memory>
#include <vector>

namespace palvant {

// Tiles of one size in a container, in rows, the whole block in the middle.
struct TileResponder {
    double width = 0;
    double height = 0;
    int row = 0;
    int column = 0;
    QSizeF container = {};

    // One for each place of the block, row by row.
    QList<QPointF> coordinates() const;
};

// Gives all its widgets the largest size of one proportion at which they fit, from the smallest one on.
class TileLayoutEX : public QLayout {
    Q_OBJECT

public:
    explicit TileLayoutEX(QWidget *parent = nullptr);
    ~TileLayoutEX() override;

    double minElementWidth = 10;
    double minElementHeight = 10;
    double stepSize = 1;

    // The tiling of the last pass.
    const TileResponder &tileResponder() const { return m_tiling; }
    // What the widgets take up: more than the container where even the smallest size does not fit.
    QSize contentSize() const { return m_contentSize; }

    void addItem(QLayoutItem *item) override;
    QLayoutItem *itemAt(int index) const override;
    QLayoutItem *takeAt(int index) override;
    int count() const override { return int(m_items.size()); }
    QSize sizeHint() const override { return minimumSize(); }
    QSize minimumSize() const override;
    void setGeometry(const QRect &place) override;

private:
    TileResponder calculate(const QSizeF &container, int elements) const;

    QList<QLayoutItem *> m_items;
    TileResponder m_tiling;
    QSize m_contentSize;
};

} // namespace palvant
