#pragma once

#include <QMenu>

class QAbstractButton;

namespace palvant {

// Opens a menu below a control (with Qt::AlignTop: above it), or on the other side where only that has the
// room. Their left or right edges are in line.
void openMenu(QMenu *menu, QWidget *at, Qt::Alignment edge = Qt::AlignLeft);

// The button opens the menu, looks pressed while that is open, and closes it again.
void openByButton(QAbstractButton *button, QMenu *menu, Qt::Alignment edge = Qt::AlignLeft);

// Any control as an entry. It calls closeMenus() when something has been chosen.
QAction *addControl(QMenu *menu, QWidget *control);
void closeMenus();

// For a menu that is filled anew at each opening: its submenus go, too.
void clearMenu(QMenu *menu);
// Foreign text as an entry's label, in which "&" would underline the next letter.
QString plainLabel(QString text);

} // namespace palvant
