/*
 * Shows the whiteboard with a fixed sketch, with thousands of shapes and with its tools in use.
 * The helpers build shapes from a place on the board and points relative to it; the pictures
 * append them to the active layer and then choose a tool or a shape. Steps that need the page at
 * its final size, or its event loop, are put off with a timer of zero, which fires after the page
 * has been returned.
 */
#include "gallery/Gallery.h"
#include "lib/whiteboard/PlainBoard.h"
#include "lib/whiteboard/TextInput.h"
#include "lib/whiteboard/WhiteBoardView.h"
#include "platform/widgets/ColorSwatcherPicker.h"
#include "platform/widgets/PopUpLayer.h"

#include <QtTest>

using namespace palvant;
using namespace palvant::whiteboard;

namespace {

ShapePointer shape(const char *type, QRgb color, double width, QPointF at, const QList<QPointF> &points) {
    auto shape = std::make_shared<ShapeModel>(ToolModel(type), at);
    shape->tool.color = color;
    shape->tool.width = width;
    shape->pointsList = points;
    return shape;
}

ShapePointer words(const QString &text, double size, QPointF at, QPointF corner) {
    // The colons are needed: the new variable already hides the function of the same name here.
    // The corner is the one opposite to the place of the text box.
    auto shape = ::shape("text", 0x1B2733, 0, at, {{0, 0}, corner});
    shape->tool.fontSize = size;
    shape->tool.text = text;
    return shape;
}

// Makes a point every 6 units, so a length of 60 gives 11 points. The cosine varies the swing,
// which stays within the height on both sides.
QList<QPointF> wave(double length, double height) {
    QList<QPointF> points;
    for (double x = 0; x <= length; x += 6)
        points += {x, height * std::sin(x / 18) * std::cos(x / 71)};
    return points;
}

// A drawing, as people make it when they plan something.
void sketch(WhiteBoardView *view) {
    auto &shapes = view->board.activeLayer()->shapesList;
    // Points count from the place of the shape. The rectangle at 70, 140 is 190 wide, so it ends
    // at 260, where the line starts; the line ends at 420, 186, on the left edge of the ellipse,
    // and the pen stroke makes its arrowhead there.
    shapes.append({
        words("Spring trip", 40, {60, 30}, {400, 60}),
        shape("marker", 0xFFD60A, 26, {60, 62}, {{0, 0}, {90, 3}, {215, -2}}),
        shape("rectangle", 0x0A66C2, 4, {70, 140}, {{0, 0}, {190, 100}}),
        words("Who brings the tents?\nAnna, Boris", 20, {84, 152}, {165, 40}),
        shape("ellipse", 0xD7263D, 5, {420, 120}, {{0, 0}, {240, 130}}),
        words("Озеро, 14 мая", 24, {470, 166}, {160, 40}),
        shape("line", 0x1B2733, 4, {260, 190}, {{0, 0}, {160, -4}}),
        shape("pen", 0x1B2733, 4, {404, 172}, {{0, 0}, {16, 14}, {-2, 26}}),
        shape("pen", 0x0A9396, 6, {80, 400}, wave(600, 60)),
        shape("marker", 0x7B2CBF, 18, {90, 520}, wave(560, 24)),
    });
    // Index 3 is the text inside the rectangle, as words() has one colour for all. A shape
    // inserted before it would move the index, and that of whiteboardSelection() too.
    shapes.at(3)->tool.color = 0x0A66C2;
}

PlainBoard *sketched(const QString &tool = {}) {
    auto *page = new PlainBoard;
    sketch(page->view);
    page->view->board.setActiveTool(tool);
    return page;
}

} // namespace

PICTURE(whiteboardSketch) {
    return sketched();
}

PICTURE(whiteboardFull) {
    auto *page = new PlainBoard;
    // The fixed seed repeats the same numbers on each run, so the pictures can be compared.
    QRandomGenerator random(3);
    std::vector<ShapePointer> shapes;
    const char *const types[] = {"pen", "pen", "line", "rectangle", "ellipse", "marker"};
    for (int i = 0; i < 5000; ++i) {
        const QPointF at(random.bounded(780), random.bounded(580));
        const char *type = types[i % 6];
        // Pens and markers get a wave of 4 to 14 points. Lines, rectangles and ellipses need just
        // two corners.
        const bool isStroke = i % 6 < 2 || i % 6 == 5;
        shapes.push_back(shape(
            type, random.generate(), 1 + random.bounded(5), at,
            isStroke ? wave(20 + random.bounded(60), random.bounded(30))
                     : QList<QPointF>{{0, 0}, {double(random.bounded(60)), double(random.bounded(40))}}));
    }
    page->view->board.activeLayer()->shapesList.append(shapes);
    return page;
}

PICTURE(whiteboardSelection) {
    auto *page = sketched("selectionT");
    const ShapePointer turned = page->view->board.activeLayer()->shapesList.at(2);
    // The turn and the stretch come before the selection, so that its frame fits the changed
    // shape.
    turned->rotation = -12;
    turned->scaleX = 1.3;
    page->view->board.setActiveShape(turned);
    return page;
}

PICTURE(whiteboardPen) {
    auto *page = sketched("pen");
    // The pen is already active, so the marker comes in between to have the pen chosen anew with
    // its colour.
    page->view->board.activeTool()->color = 0xFF0A9396;
    page->view->board.setActiveTool("marker");
    page->view->board.setActiveTool("pen");
    return page;
}

PICTURE(whiteboardPalette) {
    auto *page = sketched("marker");
    new PopUpLayer(page);
    // If the page is deleted first, the click is dropped with it.
    QTimer::singleShot(0, page, [page] { page->findChild<ColorSwatcherPicker *>()->click(); });
    return page;
}

PICTURE(whiteboardTyping) {
    auto *page = sketched("text");
    QTimer::singleShot(0, page, [page] {
        auto *view = page->view;
        view->board.activeTool()->fontSize = 24;
        // Turns board units, 800 across, into pixels of the view. With an area 400 wide, 400, 300
        // lies 200, 150 from its corner.
        const auto at = [view](double x, double y) {
            return (view->area().topLeft() + QPointF(x, y) * view->area().width() / 800).toPoint();
        };
        QTest::mousePress(view, Qt::LeftButton, {}, at(400, 300));
        // Built by hand so that it carries the left button as held, which makes it a drag. The
        // text box becomes 300 by 40 units.
        QMouseEvent move(QEvent::MouseMove, at(700, 340), view->mapToGlobal(at(700, 340)), Qt::NoButton,
                         Qt::LeftButton, {});
        QCoreApplication::sendEvent(view, &move);
        QTest::mouseRelease(view, Qt::LeftButton, {}, at(700, 340));
        // The input is looked up only now, after the drag has opened it.
        QTest::keyClicks(view->findChild<TextInput *>(),
                         "Bring warm clothes, it is cold at night by the water");
    });
    return page;
}
