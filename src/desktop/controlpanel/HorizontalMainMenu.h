#pragma once

#include <QMenuBar>

namespace palvant::desktop {

// What can be done with the meeting, with its windows, and with one's own settings. The menus are filled when
// they open.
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
