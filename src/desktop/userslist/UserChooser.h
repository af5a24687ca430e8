#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

class UsersGrid;

// Asks for one of the participants who are still free for something. Where nobody is, it says so and goes.
class UserChooser : public PopupGroupExtended {
    Q_OBJECT

public:
    struct Texts {
        QString help = {};                  // for those who want explanations
        QString title, tip;                 // of the dialog, and of the button beside each name
        QString nobodyTitle, nobody, btnOk; // of the box that comes where nobody is free
    };

protected:
    explicit UserChooser(const Texts &texts);

    // Looks again who is free. Once in each constructor.
    void findCandidates();
    virtual QSet<QString> taken() const = 0; // by their ids
    virtual void choose(const QString &userId) = 0;
    virtual void showAgain() = 0; // in another language

    UsersGrid *const usersListGrid;

private:
    const Texts m_texts;
    bool m_isOver = false;
};

} // namespace palvant::desktop
