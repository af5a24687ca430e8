#include "core/session/SoundManager.h"
#include "platform/media/Devices.h"
#include "platform/media/MasterVolume.h"
#include "support/Heard.h"
#include "support/Suite.h"

using namespace palvant;

class SoundManagerTest final : public QObject {
    Q_OBJECT

private slots:
    void theMasterVolumeAppliesToAllSounds() {
        media::Devices::instance().use(media::Devices::Kind::None);
        const media::MasterVolume &master = media::MasterVolume::instance();
        SoundManager &sounds = SoundManager::instance();
        sounds.unmuteAll();
        QCOMPARE(master.volume(), 1.f);
        sounds.volume = 0.5;
        sounds.unmuteAll();
        sounds.muteAll();
        QCOMPARE(master.volume(), 0.f);
        sounds.playChatSaySound();
        const qint64 before = media::Speaker::instance().mixed();
        QTRY_VERIFY(media::Speaker::instance().mixed() > before + media::Speaker::kMixedRate / 5);
        QCOMPARE(test::heardLoudness(), 0.);
        sounds.unmuteAll();
        sounds.playChatSaySound();
        QTRY_VERIFY(test::heardLoudness() > 0.01);
        QCOMPARE(master.volume(), 0.5f);
        // The second call finds the sound muted, and remembers that.
        sounds.muteAll();
        sounds.muteAll();
        sounds.unmuteAll();
        QCOMPARE(master.volume(), 0.f);
    }
};

PALVANT_SUITE(SoundManagerTest)
#include "SoundManagerTest.moc"
