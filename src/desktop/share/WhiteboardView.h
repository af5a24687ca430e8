#pragma once

#include "modules/share/views/SharedPage.h"

class QHBoxLayout;

namespace palvant::desktop {

class ControlStrip;

// A page to draw on, with the tools on its left, the layers on its right and the controls below. This class
// shows a whiteboard, and a subclass shows documents.
class WhiteboardView : public QWidget {
    Q_OBJECT

public:
    explicit WhiteboardView(const std::shared_ptr<share::WhiteBoardShareArea> &area);

protected:
    WhiteboardView(std::shared_ptr<share::WhiteBoardShareArea> area, share::SharedPage *page);

    // Adds the controls that all pages have. A subclass calls this after it has added its own.
    void addControls();
    // The name that is proposed for a saved picture of the page.
    virtual QString pictureName() const;

    const std::shared_ptr<share::WhiteBoardShareArea> m_area;
    share::SharedPage *const page;
    QHBoxLayout *const row; // the page with the panels beside it
    ControlStrip *const control;

private:
    void savePage();
};

} // namespace palvant::desktop
