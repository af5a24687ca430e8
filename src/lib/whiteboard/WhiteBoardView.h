#pragma once

#include "lib/whiteboard/SelectionFrame.h"
#include "lib/whiteboard/ShapeInWork.h"
#include "lib/whiteboard/ShapesPicture.h"
#include "lib/whiteboard/WhiteBoard.h"
#include "platform/widgets/CommitPass.h"

namespace palvant::whiteboard {

class HelpToolTip;
class TextInput;

// Shows the active layer of its board, and draws on it while a tool is chosen. It can lie over a page: it has
// no ground of its own. Without a tool, all input goes through it to its parent, and so do touches of two
// fingers at any time. Their places are to be read in those of the screen.
class WhiteBoardView : public QWidget {
    Q_OBJECT

public:
    // A plain whiteboard, in drawing units.
    static constexpr QSizeF PLAIN{800, 600};

    explicit WhiteBoardView(QWidget *parent = nullptr);
    ~WhiteBoardView() override;

    WhiteBoard board;

    // Where the whole board lies in this widget, and how many drawing units it is wide. It may reach beyond
    // the widget. Until this is called, a plain whiteboard is fitted into the widget.
    void place(const QRectF &area, double unitsWide = PLAIN.width());
    const QRectF &area() const { return m_area; }
    // Its ground. None by itself, so that it can lie over a page.
    void setPaper(const QColor &color);
    // Paints the board to the end, where thousands of shapes would still be on their way.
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

    // The pointer's way, in the pixels of this widget. A press does nothing without a tool.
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
    // Sooner than anything else that waits.
    void repaintSoon(const QRectF &onBoard);

    ShapesPicture m_picture{this};
    QColor m_paper = Qt::transparent;
    QRectF m_area;
    double m_unitsWide = PLAIN.width();
    bool m_isPlaced = false;
    QTransform m_toWidget; // from the board

    std::unique_ptr<ShapeInWork> m_work;
    TextInput *m_input = nullptr; // while the work is a text that is typed
    SelectionFrame m_selection;
    CommitPass m_selectionPass{this, [this] { followSelection(); }};
    QMetaObject::Connection m_shapesConnection;

    ShapePointer m_hovered; // by a mouse that could select it
    QPointer<HelpToolTip> m_hint;
    bool m_hasTyped = false; // a text

    int m_finger = -1; // the one that draws
    QPointF m_pressPlace;
    bool m_hasLeft = false; // that place
    QElapsedTimer m_sincePress;
    QElapsedTimer m_sincePen;
    bool m_isPenDown = false;
    QElapsedTimer m_sinceRepaint;
    QPointer<QWidget> m_gestureTaker; // while two fingers are not for this widget
};

} // namespace palvant::whiteboard
