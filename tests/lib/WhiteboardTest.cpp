#include "lib/whiteboard/HeaderPanel.h"
#include "lib/whiteboard/HelpToolTip.h"
#include "lib/whiteboard/ShapePainter.h"
#include "lib/whiteboard/Simplify.h"
#include "lib/whiteboard/TextInput.h"
#include "lib/whiteboard/WhiteBoardView.h"
#include "platform/widgets/ColorSwatcherPanel.h"
#include "platform/widgets/ColorSwatcherPicker.h"
#include "platform/widgets/Theme.h"
#include "support/Screen.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::whiteboard;

namespace {

using Points = QList<QPointF>;

// What the board reports of the participant's own actions, in order.
class Notices : public QStringList {
public:
    explicit Notices(WhiteBoard &board) {
        const auto layer = [this](const QString &what) {
            return
                [this, what](const BlockPointer &, const LayerPointer &layer) { *this += name(what, layer); };
        };
        const auto shape = [this](const QString &what) {
            return [this, what](const LayerPointer &layer, const ShapePointer &shape) {
                *this += name(what, layer) + ' ' + shape->type;
            };
        };
        QObject::connect(&board, &WhiteBoard::newLayerAdded, layer("added"));
        QObject::connect(&board, &WhiteBoard::layerRemoved, layer("removed"));
        QObject::connect(&board, &WhiteBoard::activeLayerChanged, layer("active"));
        QObject::connect(&board, &WhiteBoard::layerCleared,
                         [this](const LayerPointer &layer) { *this += name("cleared", layer); });
        QObject::connect(&board, &WhiteBoard::shapeAdded, shape("drawn"));
        QObject::connect(&board, &WhiteBoard::shapeParamChanged, shape("changed"));
        QObject::connect(&board, &WhiteBoard::shapeDeleted, shape("deleted"));
        QObject::connect(&board, &WhiteBoard::activeBlockChanged,
                         [this](const BlockPointer &block) { *this += "block " + block->id; });
    }
    QStringList take() { return std::exchange(static_cast<QStringList &>(*this), {}); }

private:
    static QString name(const QString &what, const LayerPointer &layer) {
        return what + ' ' + QString::number(layer->index);
    }
};

ShapePointer shapeOf(const QString &type, const QPointF &at, const Points &points) {
    auto shape = std::make_shared<ShapeModel>(ToolModel(type), at);
    shape->pointsList = points;
    return shape;
}

// A copy as it comes from the server: another object with the same id.
template<class Model>
std::shared_ptr<Model> readAgain(const Model &model) {
    ParamsReader params;
    model.write(params);
    auto copy = std::make_shared<Model>();
    copy->read(params);
    return copy;
}

bool isClose(const QTransform &one, const QTransform &other) {
    const auto far = [](double a, double b) { return std::abs(a - b) > 1e-6; };
    return !far(one.m11(), other.m11()) && !far(one.m12(), other.m12()) && !far(one.m21(), other.m21()) &&
           !far(one.m22(), other.m22()) && !far(one.dx(), other.dx()) && !far(one.dy(), other.dy());
}

class Board : public WhiteBoardView {
public:
    explicit Board(double scale = 1) {
        resize(PLAIN.toSize() * scale);
        show();
    }

    const ObservableList<ShapeModel> &shapes() const { return board.activeLayer()->shapesList; }

    void press(QPoint at) { QTest::mousePress(this, Qt::LeftButton, {}, at); }
    void moveTo(QPoint at, Qt::KeyboardModifiers keys = {}) {
        QMouseEvent move(QEvent::MouseMove, at, mapToGlobal(at), Qt::NoButton, Qt::LeftButton, keys);
        QCoreApplication::sendEvent(this, &move);
    }
    void release(QPoint at) { QTest::mouseRelease(this, Qt::LeftButton, {}, at); }
    void drag(const QList<QPoint> &way) {
        press(way.first());
        for (const QPoint &at : way.sliced(1))
            moveTo(at);
        release(way.last());
    }

    QImage picture() {
        finish();
        return grab().toImage();
    }
};

} // namespace

class WhiteboardTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts("en")); }

    void thinsStrokes_data() {
        QTest::addColumn<Points>("stroke");
        QTest::addColumn<Points>("kept");
        QTest::newRow("none") << Points{} << Points{};
        QTest::newRow("one") << Points{{3, 4}} << Points{{3, 4}};
        QTest::newRow("two in one place") << Points{{3, 4}, {3, 4}} << Points{{3, 4}, {3, 4}};
        QTest::newRow("at the tolerance") << Points{{0, 0}, {1.2, 0}, {1.2, 9}} << Points{{0, 0}, {1.2, 9}};
        QTest::newRow("a little aside") << Points{{0, 0}, {10, 1.41}, {20, 0}} << Points{{0, 0}, {20, 0}};
        QTest::newRow("aside") << Points{{0, 0}, {10, 1.42}, {20, 0}} << Points{{0, 0}, {10, 1.42}, {20, 0}};
        QTest::newRow("there and back") << Points{{0, 0}, {9, 0}, {0, 0}} << Points{{0, 0}, {9, 0}, {0, 0}};
        QTest::newRow("corner") << Points{{0, 0}, {5, 0}, {10, 0}, {10, 5}, {10, 10}}
                                << Points{{0, 0}, {10, 0}, {10, 10}};
    }

    void thinsStrokes() {
        QFETCH(Points, stroke);
        QTEST(simplify(stroke, 1.2), "kept");
    }

    void toolsDraw_data() {
        QTest::addColumn<QString>("tool");
        QTest::addColumn<double>("scale");
        QTest::addColumn<QList<QPoint>>("way");
        QTest::addColumn<QPointF>("origin");
        QTest::addColumn<Points>("points");
        using Way = QList<QPoint>;
        const Way way{{100, 100}, {110, 100}, {120, 100}, {120, 130}};
        QTest::newRow("pen") << "pen" << 1.0 << way << QPointF(100, 100) << Points{{0, 0}, {20, 0}, {20, 30}};
        QTest::newRow("marker, small")
            << "marker" << 0.5 << way << QPointF(200, 200) << Points{{0, 0}, {40, 0}, {40, 60}};
        QTest::newRow("line, large") << "line" << 2.0 << way << QPointF(50, 50) << Points{{0, 0}, {10, 15}};
        QTest::newRow("rectangle, up") << "rectangle" << 1.0 << Way{{100, 100}, {60, 90}} << QPointF(100, 100)
                                       << Points{{0, 0}, {-40, -10}};
        QTest::newRow("ellipse, beyond the board") << "ellipse" << 0.5 << Way{{390, 290}, {420, 310}}
                                                   << QPointF(780, 580) << Points{{0, 0}, {60, 40}};
        QTest::newRow("pen that doesn't move")
            << "pen" << 1.0 << Way{{100, 100}} << QPointF(100, 100) << Points{};
        // With a pen that is 10 wide, the upper left corner of each point has to be on the board.
        QTest::newRow("pen from the edge") << "pen" << 1.0 << Way{{0, 50}, {5, 50}, {6, 50}, {40, 50}}
                                           << QPointF(0, 50) << Points{{0, 0}, {40, 0}};
        QTest::newRow("pen over the edge") << "pen" << 1.0 << Way{{780, 50}, {804, 90}, {805, 50}}
                                           << QPointF(780, 50) << Points{{0, 0}, {24, 40}};
    }

    void toolsDraw() {
        QFETCH(QString, tool);
        QFETCH(double, scale);
        QFETCH(QList<QPoint>, way);
        Board view(scale);
        Notices notices(view.board);
        view.drag(way);
        QVERIFY(view.shapes().isEmpty());
        view.board.setActiveTool(tool);
        view.board.activeTool()->color = 0xFF123456;
        view.drag(way);
        QCOMPARE(notices.take(), QStringList{"drawn 0 " + tool});
        const ShapePointer shape = view.shapes().first();
        QTEST(QPointF(shape->x, shape->y), "origin");
        QTEST(Points(shape->pointsList), "points");
        QCOMPARE(shape->tool.color, 0xFF123456);
        QCOMPARE(shape->type, tool);
    }

    void anotherMouseButtonEndsNoStroke() {
        Board view;
        view.board.setActiveTool("line");
        view.press({100, 100});
        view.moveTo({110, 100});
        QTest::mouseClick(&view, Qt::RightButton, {}, {110, 100});
        view.moveTo({120, 130});
        view.release({120, 130});
        QCOMPARE(Points(view.shapes().first()->pointsList), (Points{{0, 0}, {20, 30}}));
    }

    // Without a size, the board's scale would be 0 / 0, and painting with it can end the program.
    void aPageMayGetItsSizeLater() {
        Board view;
        const QRectF all(view.rect());
        view.place({}, 0);
        view.grab();
        view.place(all, 0);
        view.grab();
        view.board.setActiveTool("pen");
        view.drag({{100, 100}, {120, 130}});
        QVERIFY(qIsFinite(view.shapes().first()->x));
        view.place(all, 2 * all.width());
        view.drag({{100, 100}, {120, 130}});
        QCOMPARE(view.shapes().last()->x, 200);
    }

    void drawingWithoutALayerMakesOne() {
        Board view;
        Notices notices(view.board);
        view.board.setActiveTool("line");
        view.board.activeBlock()->layersList.clear();
        view.board.deleteAllShapesCallBack = [](const LayerPointer &) {
            QFAIL("There is nothing to ask about");
        };
        view.board.setActiveTool("clearLayer");
        view.drag({{100, 100}, {120, 130}});
        QCOMPARE(notices.take(), (QStringList{"added 1", "active 1", "drawn 1 line"}));
        QCOMPARE(view.shapes().size(), 1);
    }

    void textsAreTyped() {
        Board view;
        Notices notices(view.board);
        view.board.setActiveTool("text");
        view.drag({{300, 200}, {200, 150}});
        auto *input = view.findChild<TextInput *>();
        QTest::keyClicks(input, "morning");
        // A tap into the text puts the cursor there.
        QTest::touchEvent(view.windowHandle(), m_screen.get()).press(0, {201, 156});
        QTest::touchEvent(view.windowHandle(), m_screen.get()).release(0, {201, 156});
        QTest::keyClicks(input, "Good ");
        QMenu menu;
        menu.addAction("Paste");
        menu.popup(view.mapToGlobal(QPoint(400, 300)));
        QTest::mouseClick(&menu, Qt::LeftButton, {}, menu.rect().center());
        QVERIFY(notices.isEmpty());
        // A press beside the text ends it and begins another one, which stays empty.
        view.drag({{400, 300}, {500, 350}});
        QCOMPARE(notices.take(), QStringList{"drawn 0 text"});
        view.drag({{600, 300}});
        QVERIFY(notices.isEmpty());
        QCOMPARE(view.shapes().size(), 1);
        const ShapePointer shape = view.shapes().first();
        QCOMPARE(shape->tool.text, "Good morning");
        QCOMPARE(QPointF(shape->x, shape->y), QPointF(200, 150));
        QCOMPARE(shape->pointsList, (Points{{0, 0}, {100, 50}}));
    }

    void whatWasTypedOutlivesTheView() {
        auto view = std::make_unique<Board>();
        Notices notices(view->board);
        view->board.setActiveTool("text");
        view->drag({{300, 200}, {400, 250}});
        QTest::keyClicks(view->findChild<TextInput *>(), "Good morning");
        view.reset();
        QCOMPARE(notices.take(), QStringList{"drawn 0 text"});
    }

    void drawingGoesOnWhileOthersChangeTheBoard() {
        Board view;
        Notices notices(view.board);
        view.board.setActiveTool("line");
        const BlockPointer block = view.board.activeBlock();
        block->activeLayer = block->addNewLayer();
        const LayerPointer first = view.board.activeLayer();
        first->shapesList.append(shapeOf("pen", {}, {{0, 0}, {5, 5}}));
        view.press({100, 100});
        view.moveTo({110, 100});
        first->shapesList.clear();
        ParamsReader again;
        block->write(again);
        block->read(again);
        QVERIFY(view.board.activeLayer() != first);
        view.moveTo({150, 100});
        view.release({150, 100});
        QCOMPARE(notices.take(), QStringList{"drawn 1 line"});
        QCOMPARE(view.shapes().first()->pointsList, (Points{{0, 0}, {50, 0}}));

        // Another layer is shown while the line is being drawn: the line stays on the layer where it began.
        view.press({100, 100});
        view.moveTo({110, 100});
        const LayerPointer own = view.board.activeLayer();
        block->activeLayer = block->addNewLayer();
        QCOMPARE(notices.take(), QStringList{"drawn 1 line"});
        QCOMPARE(own->shapesList.size(), 2);
        view.release({150, 100});
        QVERIFY(notices.isEmpty());

        view.press({100, 100});
        view.moveTo({110, 100});
        view.board.resetTools();
        view.release({150, 100});
        QVERIFY(notices.isEmpty());
        QVERIFY(view.shapes().isEmpty());
    }

    void shapesAreSelectedMovedAndDeleted() {
        Board view;
        Notices notices(view.board);
        auto &shapes = const_cast<ObservableList<ShapeModel> &>(view.shapes());
        shapes.append({shapeOf("line", {100, 100}, {{0, 0}, {100, 0}}),
                       shapeOf("line", {100, 300}, {{0, 0}, {100, 0}})});
        view.board.setActiveTool("selectionT");
        view.drag({{130, 100}, {140, 120}});
        QCOMPARE(notices.take(), QStringList{"changed 0 line"});
        QCOMPARE(QPointF(shapes.last()->x, shapes.last()->y), QPointF(110, 120)); // it lies on top now
        view.drag({{140, 120}});
        QVERIFY(notices.isEmpty());

        // Somebody else changes the shape while it is dragged. It is another object then, and on top of the
        // others.
        view.press({140, 120});
        view.moveTo({140, 150});
        const auto readAgainOnTop = [&] {
            shapes.append(readAgain(*shapes.last()));
            shapes.removeAt(1);
        };
        readAgainOnTop();
        QCoreApplication::processEvents();
        view.moveTo({140, 160});
        view.release({140, 160});
        QCOMPARE(shapes.last()->y, 160.0);
        QCOMPARE(notices.take(), QStringList{"changed 0 line"});

        // The change arrives in the moment in which the shape is let go. What is sent is what is seen here.
        view.press({140, 160});
        view.moveTo({140, 150});
        readAgainOnTop();
        shapes.last()->y = 400;
        view.release({140, 150});
        QCOMPARE(shapes.last()->y, 150.0);
        QCOMPARE(notices.take(), QStringList{"changed 0 line"});
        view.press({140, 150});
        view.moveTo({140, 160});
        view.release({140, 160});
        QCOMPARE(notices.take(), QStringList{"changed 0 line"});
        view.board.createNewLayer();
        view.board.changeShape(shapes.last());
        QCOMPARE(notices.take(), (QStringList{"added 1", "active 1", "changed 0 line"}));
        view.board.prevLayer();
        view.drag({{140, 160}});
        QCOMPARE(notices.take(), QStringList{"active 0"});

        // A change that can't be sent is undone.
        view.press({140, 160});
        view.moveTo({140, 200});
        view.board.resetTools();
        QCOMPARE(shapes.last()->y, 160.0);
        view.release({140, 200});
        QVERIFY(notices.isEmpty());

        view.board.setActiveTool("selectionT");
        view.drag({{140, 160}});
        view.drag({{600, 500}});
        view.board.setActiveTool("deleteSelected");
        QVERIFY(notices.isEmpty());
        view.drag({{140, 160}});
        view.board.setActiveTool("deleteSelected");
        QCOMPARE(notices.take(), QStringList{"deleted 0 line"});
        QCOMPARE(shapes.size(), 1);
        QCOMPARE(view.board.activeTool()->type, "selectionT");
    }

    // The shape is 100 x 50 large, lies at the origin and is transformed about its centre.
    void handlesTransform_data() {
        QTest::addColumn<QPointF>("handle");
        QTest::addColumn<QPointF>("from");
        QTest::addColumn<QPointF>("to");
        QTest::addColumn<bool>("isEven");
        QTest::addColumn<QTransform>("matrix");
        const QPointF right(1, 0.5), corner(1, 1), turning(-1, -1), moving(-2, -2);
        const auto turned = [](double degrees) {
            return QTransform::fromTranslate(50, 25).rotate(degrees).translate(-50, -25);
        };
        const auto at = [](double degrees) {
            return QPointF(50 + 40 * std::cos(qDegreesToRadians(degrees)),
                           25 + 40 * std::sin(qDegreesToRadians(degrees)));
        };
        const auto row = [](const char *name, QPointF handle, QPointF from, QPointF to, bool isEven,
                            const QTransform &matrix) {
            QTest::newRow(name) << handle << from << to << isEven << matrix;
        };
        row("moved", moving, {10, 10}, {15, 30}, false, QTransform::fromTranslate(5, 20));
        row("twice as wide", right, {103, 25}, {153, 25}, false, {2, 0, 0, 1, -50, 0});
        row("mirrored", right, {100, 25}, {0, 99}, false, {-1, 0, 0, 1, 100, 0});
        row("squeezed to nothing", right, {100, 25}, {50, 25}, false, {0, 0, 0, 1, 50, 0});
        row("both axes", corner, {100, 50}, {150, 62.5}, false, {2, 0, 0, 1.5, -50, -12.5});
        row("both alike", corner, {100, 50}, {150, 62.5}, true, {1.5, 0, 0, 1.5, -25, -12.5});
        row("both alike, mirrored", corner, {100, 50}, {-50, 62.5}, true, {-1.5, 0, 0, 1.5, 125, -12.5});
        row("both alike, to nothing", corner, {100, 50}, {150, 25}, true, {0, 0, 0, 0, 50, 25});
        row("turned", turning, at(0), at(90), false, turned(90));
        row("turned in steps", turning, at(10), at(40), true, turned(45));
        row("half a step", turning, at(0), at(22.5 + 1e-9), true, turned(45));
        row("half a step back", turning, at(0), at(-22.5 + 1e-9), true, turned(0));
    }

    void handlesTransform() {
        QFETCH(QPointF, handle);
        QFETCH(QPointF, from);
        QFETCH(QPointF, to);
        QFETCH(bool, isEven);
        QFETCH(QTransform, matrix);
        using Drag = TransformTool::Drag;
        TransformTool::Handle taken{handle.x() == -1 ? Drag::Rotate : Drag::Move};
        for (const auto &one : TransformTool::handles(false)) {
            if (one.drag == Drag::Scale && QPointF(one.u, one.v) == handle)
                taken = one;
        }
        TransformTool tool;
        tool.setTarget({0, 0, 100, 50}, {}, {50, 25});
        tool.press(taken, from);
        tool.dragTo({7, 7}, false);
        tool.dragTo(to, isEven);
        QVERIFY(isClose(tool.matrix(), matrix));

        // The record that is sent draws the same figure.
        ShapeModel shape;
        setTransform(shape, tool.matrix());
        QVERIFY(isClose(transformOf(shape), matrix));

        // If the shape was squeezed to nothing, its handles can still be dragged.
        if (matrix.isInvertible())
            return;
        tool.press(taken, matrix.map(QPointF(100, 50)));
        QVERIFY(tool.matrix().isInvertible());
        tool.dragTo({120, 60}, false);
        QVERIFY(tool.matrix().m11() > 1);
    }

    void twoFingersAreForTheParent() {
        struct Ground : QWidget {
            Ground() { setAttribute(Qt::WA_AcceptTouchEvents); }
            bool event(QEvent *event) override {
                if (event->type() != QEvent::TouchBegin && event->type() != QEvent::TouchUpdate &&
                    event->type() != QEvent::TouchEnd)
                    return QWidget::event(event);
                heard += QString::number(static_cast<QTouchEvent *>(event)->points().size());
                return true;
            }
            QString heard;
        } ground;
        Board view;
        view.setParent(&ground);
        view.show();
        ground.resize(800, 600);
        ground.show();
        const auto pinch = [&] {
            QTest::touchEvent(&view, m_screen.get()).press(0, {100, 100});
            QTest::touchEvent(&view, m_screen.get()).move(0, {105, 100});
            QTest::touchEvent(&view, m_screen.get()).move(0, {110, 100}).press(1, {300, 100});
            QTest::touchEvent(&view, m_screen.get()).move(0, {90, 100}).move(1, {330, 100});
            QTest::touchEvent(&view, m_screen.get()).release(0, {90, 100}).move(1, {330, 120});
            QTest::touchEvent(&view, m_screen.get()).release(1, {330, 120});
        };
        Notices notices(view.board);
        pinch();
        QCOMPARE(std::exchange(ground.heard, {}), "112221");
        view.board.setActiveTool("pen");
        pinch();
        QCOMPARE(std::exchange(ground.heard, {}), "2221");
        QVERIFY(notices.isEmpty());
        QVERIFY(view.shapes().isEmpty());

        // One finger draws. A hand that is laid on the screen meanwhile changes nothing.
        QTest::touchEvent(&view, m_screen.get()).press(0, {100, 100});
        QTest::touchEvent(&view, m_screen.get()).move(0, {200, 100});
        QTest::qWait(350);
        QTest::touchEvent(&view, m_screen.get()).stationary(0).press(1, {300, 300});
        QTest::touchEvent(&view, m_screen.get()).move(0, {200, 200}).stationary(1);
        QTest::touchEvent(&view, m_screen.get()).release(0, {200, 200}).release(1, {300, 300});
        QCOMPARE(ground.heard, "");
        QCOMPARE(notices.take(), QStringList{"drawn 0 pen"});
        QCOMPARE(view.shapes().first()->pointsList, (Points{{0, 0}, {100, 0}, {100, 100}}));
    }

    void theHandThatHoldsThePenDrawsNothing() {
        Board view;
        view.board.setActiveTool("pen");
        Notices notices(view.board);
        const auto pen = [&](QEvent::Type type, QPointF at, Qt::MouseButtons buttons) {
            QTabletEvent event(type, QPointingDevice::primaryPointingDevice(), at, view.mapToGlobal(at), 1, 0,
                               0, 0, 0, 0, {}, Qt::LeftButton, buttons);
            QCoreApplication::sendEvent(&view, &event);
        };
        QTest::touchEvent(&view, m_screen.get()).press(0, {300, 300});
        QTest::touchEvent(&view, m_screen.get()).move(0, {340, 300});
        pen(QEvent::TabletPress, {100, 100}, Qt::LeftButton);
        QTest::touchEvent(&view, m_screen.get()).move(0, {350, 300});
        pen(QEvent::TabletMove, {200, 100}, Qt::LeftButton);
        QTest::touchEvent(&view, m_screen.get()).release(0, {350, 300});
        QTest::touchEvent(&view, m_screen.get()).press(0, {300, 300});
        QTest::touchEvent(&view, m_screen.get()).move(0, {340, 300});
        pen(QEvent::TabletRelease, {200, 100}, Qt::NoButton);
        QTest::touchEvent(&view, m_screen.get()).release(0, {340, 300});
        QCOMPARE(notices.take(), QStringList{"drawn 0 pen"});
        QCOMPARE(view.shapes().first()->pointsList, (Points{{0, 0}, {100, 0}}));
    }

    void theTipFollowsTheMouse() {
        theme::setDensity(theme::Density::Mouse);
        const auto restore = qScopeGuard([] { theme::setDensity(theme::Density::Finger); });
        Board view;
        const auto hint = [&] { return view.findChild<HelpToolTip *>(); };
        const auto enter = [&] {
            QEnterEvent event({200, 200}, {200, 200}, view.mapToGlobal(QPointF(200, 200)));
            QCoreApplication::sendEvent(&view, &event);
        };
        QWindow *window = view.windowHandle();
        QTest::mouseMove(window, {100, 100});
        view.board.setActiveTool("line");
        enter();
        QVERIFY(!hint());
        view.board.setActiveTool("text");
        enter();
        QVERIFY(hint()->isVisible());
        QTest::mouseMove(window, {300, 200});
        QCOMPARE(hint()->geometry().bottomLeft(), QPoint(300, 193));
        QTest::mouseMove(window, {795, 200});
        QCOMPARE(hint()->geometry().right(), view.rect().right());
        QTest::mousePress(window, Qt::LeftButton, {}, {300, 200});
        QVERIFY(!hint()->isVisible());
        QTest::mouseRelease(window, Qt::LeftButton, {}, {300, 200});
        QVERIFY(hint()->isVisible());
        view.board.setActiveTool("line");
        QTest::mouseClick(window, Qt::LeftButton, {}, {300, 200});
        QTRY_VERIFY(!hint());
    }

    void aTapWithTheTextToolTellsWhatIsMissing() {
        Board view;
        view.board.setActiveTool("text");
        const auto hint = [&] { return view.findChild<HelpToolTip *>(); };
        const auto touch = [&] { return QTest::touchEvent(view.windowHandle(), m_screen.get()); };
        touch().press(0, {200, 10});
        touch().move(0, {206, 12}); // a finger always moves a little
        touch().release(0, {206, 12});
        QVERIFY(hint() && hint()->isVisible() && view.rect().contains(hint()->geometry()));
        QVERIFY(!view.findChild<TextInput *>() && view.shapes().isEmpty());
        touch().press(0, {200, 100});
        touch().move(0, {400, 200});
        touch().release(0, {400, 200});
        QTRY_VERIFY(!hint());
        QVERIFY(view.findChild<TextInput *>());
    }

    void thePanelChoosesAndSets() {
        test::Screen screen;
        Board view;
        view.setParent(&screen);
        auto *panel = new HeaderPanel(view.board, Qt::Vertical, &screen);
        panel->resize(200, 700);
        panel->show();
        const auto button = [&](const QString &name) {
            for (auto *one : panel->findChildren<QAbstractButton *>()) {
                if (one->accessibleName() == name)
                    return one;
            }
            qFatal("no button %s", qPrintable(name));
        };
        button("Pen")->click();
        QVERIFY(button("Pen")->isChecked());
        view.drag({{100, 100}, {200, 100}});
        button("Width −")->click();
        button("Opacity −")->click();
        button("Opacity −")->click();
        button("Colour")->click();
        auto *palette = screen.popUp()->findChild<ColorSwatcherPanel *>();
        // A press on the line below the red cell counts for that cell, as its frame shows.
        const int pitch = palette->sizeHint().width() / ColorSwatcherPanel::COLUMNS;
        test::tap(palette, {pitch + pitch / 2, 7 * pitch});
        view.drag({{100, 200}, {200, 200}});
        const ToolModel &first = view.shapes().at(0)->tool, &second = view.shapes().at(1)->tool;
        QCOMPARE(std::tie(first.width, first.alpha, first.color), std::tuple(10.0, 1.0, 0xFF0000u));
        QCOMPARE(std::tie(second.width, second.alpha, second.color), std::tuple(8.0, 0.8, 0xFFFF0000u));

        // Two of the tools are buttons that act at once, and the selected tool stays selected. A click on the
        // selected tool puts it away.
        button("Delete the last or selected shape")->click();
        QCOMPARE(view.shapes().size(), 1);
        button("Clear all")->click();
        QVERIFY(view.shapes().isEmpty());
        QVERIFY(button("Pen")->isChecked());
        button("Pen")->click();
        QVERIFY(!view.board.activeTool());
        QVERIFY(!button("Pen")->isChecked());

        // The settings also change the text that the participant is typing, and the typing goes on.
        button("Text")->click();
        QCoreApplication::processEvents(); // puts the settings into their places
        view.drag({{300, 200}, {400, 250}});
        QTest::keyClicks(screen.focusWidget(), "Good ");
        test::tap(button("Text size +"));
        test::tap(button("Text size +"));
        test::tap(button("Colour"));
        test::tap(screen.popUp()->findChild<ColorSwatcherPanel *>(), {pitch + pitch / 2, 7 * pitch});
        test::tap(button("Colour"));
        screen.popUp()->close(); // without choosing another one
        QTest::keyClicks(screen.focusWidget(), "morning");
        QVERIFY(view.shapes().isEmpty());
        view.drag({{400, 300}});
        const ToolModel &typed = view.shapes().at(0)->tool;
        QCOMPARE(std::tie(typed.text, typed.fontSize, typed.color),
                 std::tuple(QString("Good morning"), 24.0, 0xFFFF0000u));
    }

    void aNarrowPhoneHasAllColours() {
        test::Screen screen;
        screen.resize(320, 640);
        ColorSwatcherPicker picker(&screen);
        picker.click();
        auto *palette = screen.popUp()->findChild<ColorSwatcherPanel *>();
        const int pitch = (palette->width() - 1) / ColorSwatcherPanel::COLUMNS;
        test::tap(palette, {19 * pitch + pitch / 2, 11 * pitch + pitch / 2});
        QCOMPARE(picker.selectedColor(), 0xFFFFFFFF);
    }

    void paletteColours() {
        QCOMPARE(ColorSwatcherPanel::colorAt(0, 1), 0xFF171717);
        QCOMPARE(ColorSwatcherPanel::colorAt(1, 11), 0xFF00FFFF);
        QCOMPARE(ColorSwatcherPanel::colorAt(2, 7), 0xFF990033);
        QCOMPARE(ColorSwatcherPanel::colorAt(7, 5), 0xFF00FFFF);
        QCOMPARE(ColorSwatcherPanel::colorAt(14, 6), 0xFFFF0000);
        QCOMPARE(ColorSwatcherPanel::colorAt(19, 11), 0xFFFFFFFF);
    }

    void layersChangeInOrder() {
        WhiteBoard board;
        Notices notices(board);
        board.createNewLayer();
        board.createNewLayer();
        QCOMPARE(notices.take(), (QStringList{"added 1", "active 1", "added 2", "active 2"}));
        board.nextLayer();
        QVERIFY(notices.isEmpty());
        board.prevLayer();
        board.removeLayer(board.activeLayer());
        QCOMPARE(notices.take(), (QStringList{"active 1", "removed 1", "active 2"}));
        board.removeLayer(board.activeBlock()->layersList.first());
        QCOMPARE(notices.take(), (QStringList{"removed 0", "active 2"}));

        // The program asks first. The layer that the question was about is deleted, even if another one is
        // active by then.
        LayerPointer asked;
        board.deleteLayerCallBack = [&](const LayerPointer &layer) { asked = layer; };
        board.removeLayer(board.activeLayer());
        QVERIFY(notices.isEmpty());
        board.createNewLayer();
        notices.clear();
        board.removeLayer(asked, true);
        QCOMPARE(notices.take(), (QStringList{"removed 2", "active 3"}));
        board.removeLayer(board.activeLayer(), true);
        QCOMPARE(notices.take(), (QStringList{"added 4", "active 4", "removed 3", "active 4"}));

        board.deleteAllShapesCallBack = [&](const LayerPointer &layer) { asked = layer; };
        board.setActiveTool("clearLayer");
        QVERIFY(notices.isEmpty());
        board.clearLayer(asked, true);
        QCOMPARE(notices.take(), QStringList{"cleared 4"});
        QVERIFY(!board.activeTool());
    }

    void blocksAreFollowed() {
        WhiteBoard::Blocks blocks;
        WhiteBoard board;
        board.setBlockList(&blocks);
        board.setActiveBlockId("1");
        blocks.append({std::make_shared<BlockModel>("0")});
        QCOMPARE(board.activeBlock()->id(), "0");
        blocks.append(std::make_shared<BlockModel>("1"));
        QCOMPARE(board.activeBlock()->id(), "1");
        const BlockPointer again = readAgain(*board.activeBlock());
        const BlockPointer before = board.activeBlock();
        blocks.clear();
        QCOMPARE(board.activeBlock(), before);
        blocks.append({std::make_shared<BlockModel>("0"), again});
        QCOMPARE(board.activeBlock(), again);
        Notices notices(board);
        board.nextBlock();
        board.prevBlock();
        QCOMPARE(notices.take(), QStringList{"block 0"});
    }

    // The board keeps a picture of what is drawn. After each kind of change it looks like a newly painted
    // one.
    void theKeptPictureFollowsEachChange() {
        Board view;
        const LayerPointer layer = view.board.activeLayer();
        auto &shapes = layer->shapesList;
        QRandomGenerator random(7);
        const QStringList types{"pen", "marker", "line", "rectangle", "ellipse", "text"};
        const auto place = [&] { return QPointF(random.bounded(800), random.bounded(600)); };
        QRectF area(0, 0, 800, 600);
        for (int i = 0; i < 400; ++i) {
            const auto any = [&] { return random.bounded(int(shapes.size())); };
            const int what = shapes.size() < 30 ? 0 : random.bounded(12);
            if (what < 6) {
                const auto shape =
                    shapeOf(types[random.bounded(6)], place(), {{0, 0}, place() / 5, place() / 5});
                shape->tool.color = random.generate();
                shape->tool.text = "One text that is longer than its box";
                shape->rotation = random.bounded(360);
                shape->scaleX = 0.5 + random.bounded(1.0);
                shapes.insert(random.bounded(4) ? shapes.size() : any(), shape);
            } else if (what < 9) {
                shapes.removeAt(any());
            } else if (what == 9) {
                shapes.move(any(), any());
            } else if (what == 10) {
                area.translate(random.bounded(40) - 20, random.bounded(40) - 20);
                view.place(area);
            } else {
                area.setSize(view.PLAIN * (1 + random.bounded(2.0)));
                view.place(area);
            }
            if (random.bounded(3) == 0)
                QCoreApplication::processEvents();
        }
        Board fresh;
        fresh.place(area);
        fresh.board.activeLayer()->shapesList.append(std::vector(shapes.begin(), shapes.end()));
        QCOMPARE(view.picture(), fresh.picture());
        QVERIFY(view.picture() != Board().picture());
    }

    void valuesThatCannotBePainted() {
        Board view;
        const QImage empty = view.picture();
        for (const double value : {qQNaN(), qInf(), -qInf(), 1e300, -1e9}) {
            for (const QString type : {"pen", "line", "rectangle", "ellipse", "text"}) {
                for (double ShapeModel::*field :
                     {&ShapeModel::x, &ShapeModel::rotation, &ShapeModel::scaleY}) {
                    if (field == &ShapeModel::rotation && std::isfinite(value))
                        continue;
                    const auto shape = shapeOf(type, {}, {{0, 0}, {50, 50}});
                    shape->tool.text = "Text";
                    (*shape).*field = value;
                    view.board.activeLayer()->shapesList.append(shape);
                }
                const auto shape = shapeOf(type, {}, {{0, 0}, {5, value}, {9, 9}});
                shape->tool.fontSize = value;
                shape->tool.text = "Text";
                view.board.activeLayer()->shapesList.append(shape);
            }
        }
        QCOMPARE(view.picture(), empty);
    }

    // If the whole text were painted, every client would stop for seconds.
    void onlyTheBeginningOfALongTextIsPainted() {
        const auto shape = shapeOf("text", {}, {{0, 0}, {800, 600}});
        shape->tool.text = QString("word ").repeated(200'000);
        Board view;
        const QImage empty = view.picture();
        view.board.activeLayer()->shapesList.append(shape);
        QVERIFY(view.picture() != empty);
        QVERIFY(boundsOf(*shape).height() < 10'000);
    }

private:
    const std::unique_ptr<QPointingDevice> m_screen{QTest::createTouchDevice()};
};

PALVANT_SUITE(WhiteboardTest)
#include "WhiteboardTest.moc"
