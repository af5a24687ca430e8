#include "core/session/SoundManager.h"
#include "platform/media/MasterVolume.h"
#include "support/Suite.h"

#include <QSoundEffect>

using namespace palvant;

class SoundManagerTest final : public QObject {
    Q_OBJECT

private slots:
    void oneVolumeStandsOverAllSound() {
        const media::MasterVolume &master = media::MasterVolume::instance();
        SoundManager &sounds = SoundManager::instance();
        sounds.unmuteAll();
        QCOMPARE(master.volume(), 1.f);
        sounds.volume = 0.5;
        sounds.unmuteAll();
        sounds.muteAll();
        QCOMPARE(master.volume(), 0.f);
        play(sounds);
        sounds.unmuteAll();
        play(sounds);
        QCOMPARE(master.volume(), 0.5f);
        // The second one finds silence, and keeps that.
        sounds.muteAll();
        sounds.muteAll();
        sounds.unmuteAll();
        QCOMPARE(master.volume(), 0.f);
    }

private:
    // Qt reads the file in a thread, which must not outlive the program.
    static void play(SoundManager &sounds) {
        sounds.playChatSaySound();
        QTRY_VERIFY(sounds.findChild<QSoundEffect *>()->status() != QSoundEffect::Loading);
    }
};

PALVANT_SUITE(SoundManagerTest)
#include "SoundManagerTest.moc"
