#pragma once

#include <QVariant>

namespace palvant {

struct TranslationSettings;
class UserBroadcastingSettings;

// What the participant has set on this computer. It stands over the room's presets, and is kept from one
// start to the next.
class StoredSettings {
public:
    static QVariant read(const QString &key);
    static void write(const QString &key, const QVariant &value);

    // Puts it in force again, once the manager has the room's presets.
    static void restore(const TranslationSettings &room);
    // Keeps what differs from what is in force, and puts that in force.
    static void save(const UserBroadcastingSettings &settings);
};

} // namespace palvant
