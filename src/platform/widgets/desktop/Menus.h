#pragma once

#include <QMenu>

class QAbstractButton;

namespace palvant {

// Opens a menu below a control (with Qt::AlignTop: above it), or on the other side if there is only room
// there. The left edges of both are in line (with Qt::AlignRight: the right edges).
void openMenu(QMenu *menu, QWidget *at, Qt::Alignment edge = Qt::AlignLeft);

// The button opens the menu, looks pressed while the menu is open, and closes it again.
void openByButton(QAbstractButton *button, QMenu *menu, Qt::Alignment edge = Qt::AlignLeft);

// Adds any control as an entry. The control has to call closeMenus() when something was chosen in it.
QAction *addControl(QMenu *menu, QWidget *control);
void closeMenus();

// Removes all entries and deletes the submenus: for a menu that is filled again each time it opens.
void clearMenu(QMenu *menu);
// Makes a label for an entry from a text that somebody wrote. A single "&" would underline the next letter.
QString plainLabel(QString text);

} // namespace palvant
