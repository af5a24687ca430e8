#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::desktop {

// A dialog in which a host gives and takes rights. What is changed goes out
// with OK and Apply. Once the host may not do so any more it closes, and says
// why.
class RightsDialog : public PopupGroupExtended {
    Q_OBJECT

public:
    // The text of a right or of a group of them; its name for one that only the
    // server knows.
    static QString labelOf(const QString &name);

protected:
    // The title is the key of a text. A withdrawn right is named between the two marks.
    RightsDialog(const QString &title, const QSize &size, const QString &marks);

    void setEditor(QWidget *editor); // above the buttons
    virtual void save() = 0;

private:
    void withdraw();

    const QString m_marks;
    QVBoxLayout *const m_column;
    bool m_isWithdrawn = false;
};

} // namespace palvant::desktop
