#pragma once

#include "platform/widgets/PopUp.h"

namespace palvant {

// The menu of a view: slides in from below, closes when something is chosen or pressed outside.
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
