#pragma once

#include <QLayout>

#include <memory>
#include <vector>

namespace palvant {

// Tiles of one size that stand in rows. Each row, and all of them together, lie in the middle of the
// container.
struct TileResponder {
    double width = 0;
    double height = 0;
    int row = 0;
    int column = 0;
    QSizeF container = {};
    int elements = 0;

    // The largest tiles that fit, and the smallest ones where even these don't.
    static TileResponder calculate(const QSizeF &container, int elements, const QSizeF &smallest,
                                   double step = 1);
    // The upper left corner of each tile, row by row.
    QList<QPointF> coordinates() const;
};

// Gives all its widgets the same size: the largest one of the given proportion at which all of them fit.
class TileLayoutEX : public QLayout {
    Q_OBJECT

public:
    explicit TileLayoutEX(QWidget *parent = nullptr);
    ~TileLayoutEX() override;

    double minElementWidth = 10;
    double minElementHeight = 10;
    double stepSize = 1;
    int gap = 0; // between neighbours

    // How the widgets were laid out last.
    const TileResponder &tileResponder() const { return m_tiling; }
    // What the widgets take up. It is larger than the container where they don't fit even at the smallest
    // size.
    QSize contentSize() const { return m_contentSize; }

    void addItem(QLayoutItem *item) override;
    QLayoutItem *itemAt(int index) const override;
    QLayoutItem *takeAt(int index) override;
    int count() const override { return int(m_items.size()); }
    QSize sizeHint() const override { return minimumSize(); }
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override; // at the smallest size
    void setGeometry(const QRect &place) override;

private:
    QList<QLayoutItem *> shownItems() const;
    TileResponder calculate(const QSizeF &container) const;

    QList<QLayoutItem *> m_items;
    TileResponder m_tiling;
    QSize m_contentSize;
};

} // namespace palvant
