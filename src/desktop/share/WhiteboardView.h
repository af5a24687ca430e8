#pragma once

#include "modules/share/views/SharedPage.h"

class QHBoxLayout;

namespace palvant::desktop {

class ControlStrip;

// What can be drawn on at a computer: the tools at its left, the layers at its right, the controls beneath. A
// whiteboard by itself; documents are those of a subclass.
class WhiteboardView : public QWidget {
    Q_OBJECT

public:
    explicit WhiteboardView(const std::shared_ptr<share::WhiteBoardShareArea> &area);

protected:
    WhiteboardView(std::shared_ptr<share::WhiteBoardShareArea> area, share::SharedPage *page);

    // Those that all have, behind those of a subclass.
    void addControls();
    // Under which a picture of the page is saved, unless the participant knows better.
    virtual QString pictureName() const;

    const std::shared_ptr<share::WhiteBoardShareArea> m_area;
    share::SharedPage *const page;
    QHBoxLayout *const row; // the page with the panels beside it
    ControlStrip *const control;

private:
    void savePage();
};

} // namespace palvant::desktop
