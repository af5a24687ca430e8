#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// A dialog in which a host gives and takes rights. OK and Apply send the changes. If the host loses the right
// to manage the room, the dialog closes, and a message box says why.
class RightsDialog : public PopupGroupExtended {
    Q_OBJECT

public:
    // The label of a right or of a group of rights. Without a text for it, this is its name.
    static QString labelOf(const QString &name);

protected:
    // The title is the key of a text. The marks are the quotation marks around the name of the lost right.
    RightsDialog(const QString &title, const QSize &size, const QString &marks);

    void setEditor(QWidget *editor); // above the buttons
    virtual void save() = 0;
    // What the host would lose by save(), as confirmOwnLoss() takes it; empty if it is nothing.
    virtual QString ownLoss() const = 0;

private:
    void finish(bool closes);
    void withdraw();

    const QString m_marks;
    QHBoxLayout *const m_buttons;
    bool m_isWithdrawn = false;
};

} // namespace palvant::desktop
