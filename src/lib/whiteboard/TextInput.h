#pragma once

#include "lib/whiteboard/model/ShapeModel.h"
#include "platform/widgets/Pastable.h"

#include <QTextEdit>

namespace palvant::whiteboard {

// A text shape while the participant types it.
class TextInput final : public Pastable<QTextEdit> {
    Q_OBJECT

public:
    TextInput(ShapePointer shape, QWidget *board);

    const ShapePointer shape;
    // From the board to the pixels of its widget.
    void place(const QTransform &view);

signals:
    // A press anywhere else. It goes its way afterwards.
    void left();

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void grow();
};

} // namespace palvant::whiteboard
