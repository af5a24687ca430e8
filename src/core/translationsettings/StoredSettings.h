#pragma once

#include <QVariant>

namespace palvant {

struct TranslationSettings;
class UserBroadcastingSettings;

// The settings that the participant has chosen on this computer. They count more than the room's presets, and
// are kept for the next start.
class StoredSettings {
public:
    static QVariant read(const QString &key);
    static void write(const QString &key, const QVariant &value);

    // Applies the stored settings. Call this when the manager has the room's presets.
    static void restore(const TranslationSettings &room);
    // Stores and applies the settings that differ from the current ones.
    static void save(const UserBroadcastingSettings &settings);
};

} // namespace palvant
