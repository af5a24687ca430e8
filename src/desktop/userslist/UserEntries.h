#pragma once

class QMenu;
class QString;

namespace palvant::desktop {

// Adds the entries that every menu for a participant has. They are disabled if the participant has left.
void addUserEntries(QMenu *menu, const QString &userId);

} // namespace palvant::desktop
