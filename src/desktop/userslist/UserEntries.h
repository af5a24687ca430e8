#pragma once

class QMenu;
class QString;

namespace palvant::desktop {

// Adds the entries that every menu for a participant has. They are disabled if the participant has left.
void addUserEntries(QMenu *menu, const QString &userId);
// Adds the entries with which a host turns the microphone and the camera of a participant on or off, for
// everybody.
void addDeviceEntries(QMenu *menu, const QString &userId);

} // namespace palvant::desktop
