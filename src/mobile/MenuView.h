#pragma once

#include "platform/widgets/phone/View.h"

namespace palvant::mobile {

// A view with a menu that opens the settings and leaves the room or the program.
class MenuView : public View {
    Q_OBJECT

public:
    // The menu of the first screen has an entry to close the program, and not one to leave the meeting.
    explicit MenuView(bool isFirstScreen = false);

protected:
    // Puts a form into the middle, and the button for the menu into the corner.
    void setForm(QLayout *form);

    QAction *const settingsMenu;
    QAction *const exitMenu;

private:
    void setTexts();

    const bool m_isFirstScreen;
};

} // namespace palvant::mobile
