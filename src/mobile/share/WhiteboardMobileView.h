#pragma once

#include "modules/share/model/WhiteBoardShareArea.h"

#include <QWidget>

namespace palvant {
class ZoomArea;
}

namespace palvant::share {
class CursorView;
class WhiteBoardExtended;
} // namespace palvant::share

namespace palvant::mobile {

// What can be drawn on, with its tools and its pointer: a whiteboard, or a page that a subclass lays under
// the board.
class WhiteboardMobileView : public QWidget {
    Q_OBJECT

public:
    explicit WhiteboardMobileView(const std::shared_ptr<share::WhiteBoardShareArea> &area,
                                  QWidget *parent = nullptr);

    // Whether the participant has a tool in hand. Then the tools stay in sight.
    bool isDrawing() const;
    void showTools(bool areShown);

protected:
    // In drawing units.
    void setPageSize(const QSizeF &size);

    ZoomArea *const surface;
    share::WhiteBoardExtended *const board;
    share::CursorView *const cursorView;

private:
    void placeAll();

    QWidget *const m_tools;
    QSizeF m_pageSize;
};

} // namespace palvant::mobile
