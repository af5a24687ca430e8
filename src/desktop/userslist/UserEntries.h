#pragma once

class QMenu;
class QString;

namespace palvant::desktop {

// Adds what can be done with a participant, wherever their name stands. Of one who has left, nothing can.
void addUserEntries(QMenu *menu, const QString &userId);

} // namespace palvant::desktop
