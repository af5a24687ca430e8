#pragma once

#include "lib/whiteboard/SelectionFrame.h"
#include "lib/whiteboard/ShapeInWork.h"
#include "lib/whiteboard/ShapesPicture.h"
#include "lib/whiteboard/WhiteBoard.h"
#include "platform/widgets/CommitPass.h"

namespace palvant::whiteboard {

class HelpToolTip;
class TextInput;

// Shows the active layer of its board, and lets the participant draw on it while a tool is chosen. Without a
// tool, all input goes on to its parent. Gestures of two fingers always do: there the parent has to use the
// positions on the screen, since the others are positions in this view.
class WhiteBoardView : public QWidget {
    Q_OBJECT

public:
    // The size of a plain whiteboard, in drawing units.
    static constexpr QSizeF PLAIN{800, 600};

    explicit WhiteBoardView(QWidget *parent = nullptr);
    ~WhiteBoardView() override;

    WhiteBoard board;

    // Where the whole board lies in this widget, and how many drawing units it is wide. It may reach beyond
    // the widget. Until this is called, a plain whiteboard is fitted into the widget.
    void place(const QRectF &area, double unitsWide = PLAIN.width());
    const QRectF &area() const { return m_area; }
    // The background. At first it is transparent, so that the view can lie over a page.
    void setPaper(const QColor &color);
    // Paints all shapes now. Thousands of them would otherwise appear bit by bit.
    void finish() { m_picture.finish(); }

protected:
    bool event(QEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void tabletEvent(QTabletEvent *event) override;

private:
    void fit();
    bool isSelecting() const {
        return board.activeTool() && board.activeTool()->type == ToolsNames::SELECTION;
    }
    QPointF onBoard(QPointF place) const { return m_toWidget.inverted().map(place); }
    void touch(QTouchEvent *event);
    void passOn(QTouchEvent *event);

    // What the pointer does, in the pixels of this widget. press() returns false if no tool is chosen.
    bool press(QPointF place, bool isFinger = false);
    void moveTo(QPointF place, bool isEven = false);
    void release();
    void drop();

    ShapePointer shapeAt(QPointF point, double reach);
    void hover(QPointF place);
    void finishWork();
    void endWork();
    void typeText();
    void explainText();
    void endText();
    void showLayer();
    void showTool();
    void followSelection();
    // Paints this part of the board before other events are handled, so that the line keeps up with the pen.
    void repaintSoon(const QRectF &onBoard);

    ShapesPicture m_picture{this};
    QColor m_paper = Qt::transparent;
    QRectF m_area;
    double m_unitsWide = PLAIN.width();
    bool m_isPlaced = false;
    QTransform m_toWidget; // from the board to the pixels of this widget

    std::unique_ptr<ShapeInWork> m_work;
    TextInput *m_input = nullptr; // only while the participant types a text
    SelectionFrame m_selection;
    CommitPass m_selectionPass{this, [this] { followSelection(); }};
    QMetaObject::Connection m_shapesConnection;

    ShapePointer m_hovered; // the shape under the mouse, which a press would select
    QPointer<HelpToolTip> m_hint;
    bool m_hasTyped = false; // whether the participant has written a text here

    int m_finger = -1; // the id of the finger that draws, or -1
    QPointF m_pressPlace;
    bool m_hasMovedAway = false; // whether the pointer has moved away from m_pressPlace
    QElapsedTimer m_sincePress;
    QElapsedTimer m_sincePen;
    bool m_isPenDown = false;
    QElapsedTimer m_sinceRepaint;
    QPointer<QWidget> m_gestureTaker; // the parent that gets the present gesture of two fingers
};

} // namespace palvant::whiteboard
