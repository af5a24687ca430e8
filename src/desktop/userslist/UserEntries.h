#pragma once

class QMenu;
class QString;

namespace palvant::desktop {

// Adds the entries that every menu for a participant has: in the list, on their picture, and at their
// messages. The menu closes when the participant leaves.
void addUserEntries(QMenu *menu, const QString &userId);

} // namespace palvant::desktop
