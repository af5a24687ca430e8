#include "lib/whiteboard/TextInput.h"

#include "lib/texts/Resource.h"
#include "lib/whiteboard/ShapePainter.h"
#include "platform/widgets/OutsidePress.h"

namespace palvant::whiteboard {

static constexpr int FRAME = 3; // pixels from the text's box to the line around it

TextInput::TextInput(ShapePointer text, QWidget *board) : Pastable(board), shape(std::move(text)) {
    setAccessibleName(palvant::text("whiteboard", ToolsNames::TEXT));
    setAttribute(Qt::WA_NoMousePropagation); // otherwise a touch that is meant for the text reaches the board
    setAcceptRichText(false);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setWordWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    viewport()->setAutoFillBackground(false);
    connect(document()->documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, this,
            &TextInput::grow);
    connect(new OutsidePress(this), &OutsidePress::pressed, this, &TextInput::pressedOutside);
}

void TextInput::place(const QTransform &view) {
    const double scale = view.m11();
    QFont font = fontOf(shape->tool);
    font.setPointSizeF(font.pixelSize() * scale * 72 / logicalDpiY());
    setFont(font);
    QPalette colors = palette();
    colors.setColor(QPalette::Text, QColor::fromRgb(shape->tool.color));
    setPalette(colors);
    document()->setDocumentMargin(TEXT_MARGIN * scale + FRAME);
    setGeometry(QRectF(view.map(QPointF(shape->x, shape->y)), QSizeF(shape->width(), shape->height()) * scale)
                    .toAlignedRect()
                    .adjusted(-FRAME, -FRAME, FRAME, FRAME));
    grow();
}

void TextInput::setTool(const ToolModel &tool, const QTransform &view) {
    shape->tool = tool;
    place(view);
    setFocus();
}

// Makes the input as high as its text. The width stays as the participant has drawn it.
void TextInput::grow() {
    resize(width(), std::max(height(), int(std::ceil(document()->size().height()))));
}

void TextInput::paintEvent(QPaintEvent *event) {
    QTextEdit::paintEvent(event);
    QPainter painter(viewport());
    painter.setPen(QPen(palette().color(QPalette::Text), 1, Qt::DashLine));
    painter.drawRect(viewport()->rect().adjusted(0, 0, -1, -1));
}

} // namespace palvant::whiteboard
