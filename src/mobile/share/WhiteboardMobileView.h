#pragma once

#include "modules/share/views/SharedPage.h"

namespace palvant::mobile {

// What can be drawn on, with its tools: a whiteboard, or the pages of a subclass.
class WhiteboardMobileView : public QWidget {
    Q_OBJECT

public:
    explicit WhiteboardMobileView(share::SharedPage *page, QWidget *parent = nullptr);

    // Whether the participant has a tool in hand. Then the tools stay in sight.
    bool isDrawing() const;
    void showTools(bool areShown);

protected:
    share::SharedPage *const page;

private:
    QWidget *const m_tools;
};

} // namespace palvant::mobile
