#include "lib/whiteboard/WhiteBoardView.h"

#include "lib/whiteboard/HeaderPanel.h"
#include "lib/whiteboard/HelpToolTip.h"
#include "lib/whiteboard/ShapePainter.h"
#include "lib/whiteboard/TextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::whiteboard {

namespace {

// Milliseconds.
constexpr int SECOND_FINGER = 300; // a second finger that comes this soon makes a gesture, not a drawing
constexpr int PALM = 1000;         // a touch that comes this soon after the pen is the hand that holds it
constexpr int FRAME = 8;           // the view is painted at once, but not more often than this

// A finger that has moved less than this is taken to be still at its place, in design pixels.
constexpr double STAYS = 16;
// How close to a shape a press selects it, in design pixels.
constexpr double REACH = 12, FINGER_REACH = 32;
constexpr double GLOW = 6; // how far the glow around a shape reaches, in pixels

} // namespace

WhiteBoardView::WhiteBoardView(QWidget *parent) : QWidget(parent) {
    setAttribute(Qt::WA_AcceptTouchEvents);
    connect(&board, &WhiteBoard::layerShown, this, &WhiteBoardView::showLayer);
    connect(&board, &WhiteBoard::toolChosen, this, &WhiteBoardView::showTool);
    connect(&board, &WhiteBoard::toolSet, this, [this] {
        if (m_input)
            m_input->setTool(*board.activeTool(), m_toWidget);
    });
    connect(&board, &WhiteBoard::shapeChosen, this, &WhiteBoardView::followSelection);
    connect(&m_picture, &ShapesPicture::changed, this, [this](const QRect &part) {
        const double ratio = devicePixelRatio();
        update(QRectF(QPointF(part.topLeft()) / ratio, QSizeF(part.size()) / ratio).toAlignedRect());
    });
    showLayer();
}

// What was drawn or typed so far goes onto the board. The drag of a shape is undone.
WhiteBoardView::~WhiteBoardView() {
    delete m_hint;
    m_selection.takeBack();
    finishWork();
}

void WhiteBoardView::place(const QRectF &area, double unitsWide) {
    m_isPlaced = true;
    m_area = area;
    m_unitsWide = unitsWide;
    // A page that is still loading has no size. The scale would then be zero or NaN, which can't be painted.
    const double scale = area.width() > 0 && unitsWide > 0 ? area.width() / unitsWide : 1;
    const double ratio = devicePixelRatio();
    m_toWidget = QTransform::fromTranslate(area.x(), area.y()).scale(scale, scale);
    m_picture.setView(m_toWidget * QTransform::fromScale(ratio, ratio), size() * ratio);
    if (m_input)
        m_input->place(m_toWidget);
    update();
}

void WhiteBoardView::setPaper(const QColor &color) {
    m_paper = color;
    update();
}

void WhiteBoardView::fit() {
    const QSizeF size = PLAIN.scaled(this->size(), Qt::KeepAspectRatio);
    place({QPointF(width() - size.width(), height() - size.height()) / 2, size});
    m_isPlaced = false;
}

void WhiteBoardView::resizeEvent(QResizeEvent *) {
    if (m_isPlaced)
        place(m_area, m_unitsWide);
    else
        fit();
}

void WhiteBoardView::paintEvent(QPaintEvent *event) {
    QPainter painter(this);
    painter.setClipRect(m_area);
    painter.fillRect(m_area, m_paper);
    painter.scale(1 / devicePixelRatio(), 1 / devicePixelRatio());
    m_picture.paint(painter);
    painter.resetTransform();
    painter.setRenderHint(QPainter::Antialiasing);
    if (m_work && !m_input && !boundsOf(*m_work->shape).isEmpty()) {
        painter.setWorldTransform(m_toWidget);
        paintShape(painter, *m_work->shape, m_toWidget.inverted().mapRect(QRectF(event->rect())));
        painter.resetTransform();
    }
    if (m_hovered && m_hovered != m_selection.shape()) {
        painter.setWorldTransform(m_toWidget);
        paintGlow(painter, *m_hovered, GLOW / m_toWidget.m11());
        paintShape(painter, *m_hovered);
        painter.resetTransform();
    }
    painter.setClipping(false);
    m_selection.paint(painter, m_toWidget);
}

// ---- Input

void WhiteBoardView::enterEvent(QEnterEvent *event) {
    delete m_hint;
    if (theme::density() == theme::Density::Mouse && board.activeTool() &&
        board.activeTool()->type == ToolsNames::TEXT)
        m_hint = new HelpToolTip(board, window(), event->globalPosition());
}

void WhiteBoardView::leaveEvent(QEvent *) {
    delete m_hint;
}

void WhiteBoardView::mousePressEvent(QMouseEvent *event) {
    event->setAccepted(event->button() == Qt::LeftButton && press(event->position()));
}

void WhiteBoardView::mouseDoubleClickEvent(QMouseEvent *event) {
    if (event->button() == Qt::LeftButton && isSelecting() &&
        m_selection.resetRegistration(onBoard(event->position()), m_toWidget.m11()))
        update();
    else
        mousePressEvent(event);
}

void WhiteBoardView::mouseMoveEvent(QMouseEvent *event) {
    if (event->buttons() & Qt::LeftButton)
        moveTo(event->position(), event->modifiers() & Qt::ShiftModifier);
    else if (isSelecting())
        hover(event->position());
    event->setAccepted(board.activeTool());
}

void WhiteBoardView::mouseReleaseEvent(QMouseEvent *event) {
    if (event->button() == Qt::LeftButton)
        release();
    event->setAccepted(board.activeTool());
}

void WhiteBoardView::tabletEvent(QTabletEvent *event) {
    m_sincePen.start();
    m_isPenDown = event->buttons();
    event->setAccepted(board.activeTool());
    if (event->type() == QEvent::TabletPress) {
        // The hand that holds the pen often touches the screen before the pen does, and seems to draw.
        if (std::exchange(m_finger, -1) >= 0)
            drop();
        press(event->position());
    } else if (event->type() == QEvent::TabletMove && m_isPenDown)
        moveTo(event->position(), event->modifiers() & Qt::ShiftModifier);
    else if (event->type() == QEvent::TabletRelease)
        release();
}

bool WhiteBoardView::event(QEvent *event) {
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
        touch(static_cast<QTouchEvent *>(event));
        return true;
    default:
        return QWidget::event(event);
    }
}

void WhiteBoardView::touch(QTouchEvent *event) {
    event->setAccepted(board.activeTool() || m_gestureTaker);
    if (!event->isAccepted())
        return;
    // Whether the touch is the hand that holds the pen.
    const bool isHand = m_isPenDown || (m_sincePen.isValid() && m_sincePen.elapsed() < PALM);
    if (!m_gestureTaker && m_finger < 0 && isHand)
        return;
    const bool isEnd = event->type() == QEvent::TouchEnd || event->type() == QEvent::TouchCancel;
    if (m_gestureTaker) {
        QCoreApplication::sendEvent(m_gestureTaker, event);
        event->accept();
        if (isEnd)
            m_gestureTaker = nullptr;
        return;
    }
    if (event->type() == QEvent::TouchCancel) {
        drop();
        m_finger = -1;
        return;
    }
    const auto &points = event->points();
    const auto down = std::ranges::count_if(
        points, [](const QEventPoint &point) { return point.state() != QEventPoint::Released; });
    // Two fingers make a gesture. But if one has been drawing for a while, the second touch is the hand that
    // comes to rest.
    if (down > 1 && (m_finger < 0 || !m_hasMovedAway || m_sincePress.elapsed() < SECOND_FINGER)) {
        drop();
        m_finger = -1;
        return passOn(event);
    }
    for (const QEventPoint &point : points) {
        if (point.state() == QEventPoint::Pressed && m_finger < 0 && points.size() == 1) {
            m_finger = point.id();
            press(point.position(), true);
        } else if (point.id() != m_finger) {
            continue;
        } else if (point.state() == QEventPoint::Updated) {
            moveTo(point.position());
        } else if (point.state() == QEventPoint::Released) {
            release();
            m_finger = -1;
        }
    }
}

// Offers the gesture to the parents, one after another, as if the fingers had just come. The first parent
// that accepts it gets the rest of it, too.
void WhiteBoardView::passOn(QTouchEvent *event) {
    for (QWidget *taker = parentWidget(); taker; taker = taker->parentWidget()) {
        QTouchEvent begin(QEvent::TouchBegin, event->pointingDevice(), event->modifiers(), event->points());
        begin.ignore();
        if (taker->testAttribute(Qt::WA_AcceptTouchEvents) && QCoreApplication::sendEvent(taker, &begin) &&
            begin.isAccepted()) {
            m_gestureTaker = taker;
            return;
        }
        if (taker->isWindow())
            return;
    }
}

bool WhiteBoardView::press(QPointF place, bool isFinger) {
    const ToolModel *tool = board.activeTool();
    if (!tool)
        return false;
    if (!board.activeLayer()) // participants have removed all layers at the same time
        board.createNewLayer();
    release(); // in case that the release of the last press never came
    m_pressPlace = place;
    m_hasMovedAway = false;
    m_sincePress.start();
    const QPointF point = onBoard(place);
    const double scale = m_toWidget.m11();
    if (tool->draws()) {
        m_work = std::make_unique<ShapeInWork>(*tool, point, board.activeLayer(), m_area.size() / scale);
    } else if (!m_selection.press(point, scale, isFinger)) {
        const ShapePointer shape = shapeAt(point, dp(isFinger ? FINGER_REACH : REACH) / scale);
        board.setActiveShape(shape);
        if (shape)
            m_selection.hold(point);
    }
    return true;
}

// The selected shape lies over all others. It can also be taken at any place inside its frame where no other
// shape is.
ShapePointer WhiteBoardView::shapeAt(QPointF point, double reach) {
    const ShapePointer selected = m_selection.shape();
    if (selected && isNear(*selected, point, reach))
        return selected;
    const ShapePointer shape = m_picture.shapeAt(point, reach);
    return shape || !m_selection.isInFrame(point) ? shape : selected;
}

void WhiteBoardView::moveTo(QPointF place, bool isEven) {
    m_hasMovedAway = m_hasMovedAway || m_finger < 0 || QLineF(m_pressPlace, place).length() > dp(STAYS);
    if (m_selection.isHeld()) {
        if (!m_hasMovedAway)
            return; // a finger that only selects a shape must not move it
        m_selection.dragTo(onBoard(place), isEven);
        update();
    } else if (m_work && !m_input) {
        repaintSoon(m_work->drawTo(onBoard(place)));
    }
}

void WhiteBoardView::release() {
    if (m_selection.isHeld()) {
        followSelection(); // another participant may have changed the shape just now
        if (const ShapePointer changed = m_selection.release()) {
            board.changeShape(changed);
            followSelection();
        }
    } else if (m_work && !m_input) {
        m_work->finish();
        if (m_work->shape->type == ToolsNames::TEXT)
            typeText();
        else
            endWork();
    }
}

// Undoes what the participant has begun: a drag, a drawing or a text.
void WhiteBoardView::drop() {
    m_selection.takeBack();
    if (m_input)
        std::exchange(m_input, nullptr)->deleteLater();
    m_work.reset();
    update();
}

void WhiteBoardView::hover(QPointF place) {
    const QPointF point = onBoard(place);
    const double scale = m_toWidget.m11();
    setCursor(m_selection.cursorAt(point, scale));
    const ShapePointer shape = shapeAt(point, dp(REACH) / scale);
    if (std::exchange(m_hovered, shape) != shape)
        update();
}

// ---- Work

// Puts the drawing or text in work onto the board as it is.
void WhiteBoardView::finishWork() {
    if (m_input) {
        endText();
    } else if (m_work) {
        m_work->finish();
        endWork();
    }
}

void WhiteBoardView::endWork() {
    const auto work = std::move(m_work);
    board.addShape(work->shape, work->layer);
    m_picture.catchUp();
    update();
}

void WhiteBoardView::typeText() {
    if (m_work->shape->pointsList.isEmpty() || !m_hasMovedAway)
        return explainText();
    m_input = new TextInput(m_work->shape, this);
    m_input->place(m_toWidget);
    connect(m_input, &TextInput::pressedOutside, this, [this](const QWidget *on) {
        if (!HeaderPanel::isSetting(on))
            endText();
    });
    m_input->show();
    m_input->setFocus();
    QGuiApplication::inputMethod()->show();
}

// A tap alone makes no text. A participant who sees no hint beside the mouse, and hasn't written a text yet,
// is told now how to do it.
void WhiteBoardView::explainText() {
    m_work.reset();
    update();
    if (m_hint || m_hasTyped)
        return;
    m_hint = new HelpToolTip(board, window(), mapToGlobal(m_pressPlace));
    m_hint->move(m_hint->x(), std::max(0, m_hint->y()));
}

void WhiteBoardView::endText() {
    if (!m_input)
        return;
    TextInput *input = std::exchange(m_input, nullptr);
    input->clearFocus(); // completes the word that is still being typed
    m_work->shape->tool.text = input->toPlainText();
    input->hide();
    input->deleteLater();
    if (m_work->shape->tool.text.isEmpty())
        return m_work.reset();
    m_hasTyped = true;
    endWork();
}

void WhiteBoardView::showLayer() {
    const LayerPointer layer = board.activeLayer();
    m_picture.setLayer(layer);
    // When others change a shape, it is removed from the list and added again at once. The selection must not
    // get lost in between, so it is updated in the next pass.
    disconnect(m_shapesConnection);
    if (layer)
        m_shapesConnection = connect(&layer->shapesList, &ObservableListBase::listChanged, this,
                                     [this] { m_selectionPass.mark(); });
    m_selectionPass.mark();
    // When another layer is shown, the drawing in work is finished.
    if (m_work && (!layer || layer->id() != m_work->layer->id()))
        finishWork();
}

void WhiteBoardView::showTool() {
    const ToolModel *tool = board.activeTool();
    if (!tool)
        drop();
    endText();
    if (!tool || tool->type != ToolsNames::TEXT)
        delete m_hint;
    m_hovered.reset();
    setMouseTracking(isSelecting());
    if (!tool)
        unsetCursor();
    else
        setCursor(tool->type == ToolsNames::TEXT        ? Qt::IBeamCursor
                  : tool->type == ToolsNames::SELECTION ? Qt::ArrowCursor
                                                        : Qt::CrossCursor);
}

void WhiteBoardView::followSelection() {
    m_hovered.reset();
    const ShapePointer shape = isSelecting() ? board.activeShape() : nullptr;
    if (shape == m_selection.shape())
        return;
    m_selection.setShape(shape);
    m_picture.lift(shape);
    if (isSelecting() && !shape)
        board.setActiveShape(nullptr); // another participant has deleted the shape
    update();
}

void WhiteBoardView::repaintSoon(const QRectF &part) {
    if (part.isEmpty())
        return;
    const QRect pixels = m_toWidget.mapRect(part).toAlignedRect().adjusted(-1, -1, 1, 1);
    if (m_sinceRepaint.isValid() && m_sinceRepaint.elapsed() < FRAME)
        return update(pixels);
    m_sinceRepaint.start();
    repaint(pixels);
}

} // namespace palvant::whiteboard
