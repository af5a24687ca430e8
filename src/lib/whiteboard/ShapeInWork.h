#pragma once

#include "lib/whiteboard/model/LayerModel.h"

namespace palvant::whiteboard {

// A shape while the participant draws it. It is on no layer yet, so that nothing that others do there can end
// it.
class ShapeInWork {
public:
    // The board's size keeps pens on it; its other tools may draw beyond.
    ShapeInWork(const ToolModel &tool, QPointF start, LayerPointer layer, const QSizeF &board);

    const ShapePointer shape;
    const LayerPointer layer; // on which it was begun

    // Gives what has changed on the board.
    QRectF drawTo(QPointF point);
    // The shape as it stays.
    void finish();

private:
    bool isOnBoard(QPointF point) const;

    QSizeF m_board;
};

} // namespace palvant::whiteboard
