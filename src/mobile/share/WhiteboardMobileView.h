#pragma once

#include "modules/share/views/SharedPage.h"

class QBoxLayout;

namespace palvant::whiteboard {
class HeaderPanel;
}

namespace palvant::mobile {

// What can be drawn on, with its tools: a whiteboard, or the pages of a subclass.
class WhiteboardMobileView : public QWidget {
    Q_OBJECT

public:
    explicit WhiteboardMobileView(share::SharedPage *page, QWidget *parent = nullptr);

    // Whether the participant has a tool in hand. Then the tools stay in sight.
    bool isDrawing() const;
    void showTools(bool areShown);
    // The tools are beside the page, or above it on a phone that is held upright.
    void setUpright(bool isUpright);

signals:
    void toolChosen();

protected:
    share::SharedPage *const page;

private:
    void makeTools(Qt::Orientation orientation);

    QWidget *const m_tools;
    QBoxLayout *const m_whole;
    whiteboard::HeaderPanel *m_headerPanel = nullptr;
};

} // namespace palvant::mobile
