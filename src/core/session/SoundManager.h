#pragma once

#include "core/session/Manager.h"

namespace palvant {

namespace media {
class SoundClip;
}

// Short sounds, one at a time, and silence for all sound of the program.
class SoundManager final : public Manager {
    Q_OBJECT

public:
    static inline const QString NAME = "soundManager";

    explicit SoundManager(QObject *parent = nullptr);
    ~SoundManager() override;
    // That of the session.
    static SoundManager &instance();

    // What `unmuteAll` sets, from 0 to 1. `muteAll` keeps the volume here: muting twice keeps silence.
    double volume = 1;
    void setVolume(double volume); // also what is heard now
    void muteAll();
    void unmuteAll();

    // A WAV file. It ends the sound before it.
    void playSound(const QString &path);
    void playChatSaySound();

private:
    std::unique_ptr<media::SoundClip> m_channel;
};

} // namespace palvant
