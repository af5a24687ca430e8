#pragma once

#include "core/session/Manager.h"

namespace palvant {

namespace media {
class SoundClip;
}

// Plays short sounds, one at a time, and can mute all sound of the program.
class SoundManager final : public Manager {
    Q_OBJECT

public:
    static inline const QString NAME = "soundManager";

    explicit SoundManager(QObject *parent = nullptr);
    ~SoundManager() override;
    // The session's sound manager.
    static SoundManager &instance();

    // The volume that `unmuteAll` sets, from 0 to 1. `muteAll` stores the current volume here, so after
    // muting twice it is 0.
    double volume = 1;
    void setVolume(double volume); // changes the volume now, too
    void muteAll();
    void unmuteAll();

    // Plays a WAV file, and ends the sound before it.
    void playSound(const QString &path);
    void playChatSaySound();

private:
    std::unique_ptr<media::SoundClip> m_channel;
};

} // namespace palvant
