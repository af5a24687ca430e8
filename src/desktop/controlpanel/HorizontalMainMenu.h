#pragma once

#include <QMenuBar>

namespace palvant::desktop {

// The menus for the meeting, its windows and the participant's own settings. Each is filled when it opens.
class HorizontalMainMenu final : public QMenuBar {
    Q_OBJECT

public:
    HorizontalMainMenu();

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void setTexts();

    QMenu *const menuMeeting;
    QMenu *const menuView;
    QMenu *const menuSettings;
};

} // namespace palvant::desktop
