#pragma once

#include "modules/share/views/SharedPage.h"

class QBoxLayout;

namespace palvant::whiteboard {
class HeaderPanel;
}

namespace palvant::mobile {

// A page to draw on, with its tools. This class shows a whiteboard, and a subclass shows documents.
class WhiteboardMobileView : public QWidget {
    Q_OBJECT

public:
    explicit WhiteboardMobileView(share::SharedPage *page, QWidget *parent = nullptr);

    // Whether the participant has chosen a drawing tool. Then showTools(false) doesn't hide the tools.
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
