#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

class UsersGrid;

// A dialog to choose one participant for something, except those who have been chosen for it before. If
// nobody is left to choose, a message box says so, and the dialog closes.
class UserChooser : public PopupGroupExtended {
    Q_OBJECT

public:
    struct Texts {
        QString help = {};                  // the text of a HelpPanel, which the participant can hide
        QString title, tip;                 // for the dialog, and for the button beside each name
        QString nobodyTitle, nobody, btnOk; // for the message box if nobody is left to choose
    };

protected:
    explicit UserChooser(const Texts &texts);

    // Updates the list of those who can be chosen. The constructor of each subclass calls this once.
    void findCandidates();
    virtual QSet<QString> taken() const = 0; // the ids of those who can't be chosen
    virtual void choose(const QString &userId) = 0;
    virtual void showAgain() = 0; // opens a new dialog, after the language has changed

    UsersGrid *const usersListGrid;

private:
    const Texts m_texts;
    bool m_isOver = false;
};

} // namespace palvant::desktop
