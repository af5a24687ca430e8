#pragma once

#include "lib/whiteboard/model/ShapeModel.h"
#include "platform/widgets/Pastable.h"

#include <QTextEdit>

namespace palvant::whiteboard {

// The input in which the participant types the text of a shape.
class TextInput final : public Pastable<QTextEdit> {
    Q_OBJECT

public:
    TextInput(ShapePointer shape, QWidget *board);

    const ShapePointer shape;
    // `view` is the transform from the board to the pixels of the board's widget.
    void place(const QTransform &view);
    // The text gets the settings of this tool, and the participant goes on typing.
    void setTool(const ToolModel &tool, const QTransform &view);

signals:
    // The participant has pressed something else, which gets the press after this signal.
    void pressedOutside(QWidget *on);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void grow();
};

} // namespace palvant::whiteboard
