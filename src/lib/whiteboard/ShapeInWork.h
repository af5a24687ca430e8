#pragma once

#include "lib/whiteboard/model/LayerModel.h"

#include <QCoreApplication>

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
    // Qt leaves out moves of mouse and pen while many are waiting. A stroke needs them all.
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
