#pragma once

#include "platform/widgets/PopUp.h"

namespace palvant {

// The menu of a view. It slides in from below, and closes when an entry is chosen or something else is
// pressed.
class ViewMenu : public PopUp {
    Q_OBJECT

public:
    explicit ViewMenu(const QList<QAction *> &actions);

    void open(QWidget *owner, bool modal) override;
    void updatePopUpPosition() override;
    QAccessible::Role role() const override { return QAccessible::PopupMenu; }

protected:
    void paintEvent(QPaintEvent *event) override;
};

} // namespace palvant
