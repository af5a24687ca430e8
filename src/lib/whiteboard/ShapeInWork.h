#pragma once

#include "lib/whiteboard/model/LayerModel.h"

#include <QCoreApplication>

namespace palvant::whiteboard {

// A shape while the participant draws it. It isn't on the layer yet, so that nothing that others do there can
// interrupt the drawing.
class ShapeInWork {
public:
    // Pens and markers can't draw beyond the board's size, other tools can.
    ShapeInWork(const ToolModel &tool, QPointF start, LayerPointer layer, const QSizeF &board);

    const ShapePointer shape;
    const LayerPointer layer; // on which it was begun

    // Draws on to this point, and returns the part of the board that has changed.
    QRectF drawTo(QPointF point);
    // Gives the shape its final points.
    void finish();

private:
    // If many moves of the mouse or the pen are waiting, Qt leaves some out. A stroke needs them all.
    struct AllMoves {
        AllMoves() { QCoreApplication::setAttribute(compressed, false); }
        ~AllMoves() { QCoreApplication::setAttribute(compressed, before); }
        Q_DISABLE_COPY_MOVE(AllMoves)

        static constexpr Qt::ApplicationAttribute compressed = Qt::AA_CompressHighFrequencyEvents;
        const bool before = QCoreApplication::testAttribute(compressed);
    };

    bool isOnBoard(QPointF point) const;

    QSizeF m_board;
    AllMoves m_allMoves;
};

} // namespace palvant::whiteboard
