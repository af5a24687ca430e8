#pragma once

#include <QWidget>

namespace palvant::desktop {

// Stands where the room has no window, as long as it shows no shared content, and says so. Participants who
// may show it again in the menu "View" also find a button for this.
class NoShareWindow final : public QWidget {
    Q_OBJECT

public:
    NoShareWindow();

private:
    void build();
    void follow();

    QWidget *m_hidden = nullptr; // if there are windows for shared content, but all of them are hidden
    QWidget *m_closed = nullptr; // if there is no such window
};

} // namespace palvant::desktop
