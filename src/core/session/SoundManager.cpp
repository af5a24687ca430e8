#include "core/session/SoundManager.h"

#include "core/session/AppSession.h"
#include "lib/log/LogUtil.h"
#include "platform/media/MasterVolume.h"

#include <QSoundEffect>

namespace palvant {

using media::MasterVolume;

SoundManager::SoundManager(QObject *parent) : Manager(NAME, parent) {
    dispatchInitialized();
}

SoundManager::~SoundManager() = default;

SoundManager &SoundManager::instance() {
    return *static_cast<SoundManager *>(AppSession::session().getManagerByName(NAME));
}

void SoundManager::muteAll() {
    volume = MasterVolume::instance().volume();
    MasterVolume::instance().setVolume(0);
    debugOutput("Sounds muted");
}

void SoundManager::unmuteAll() {
    MasterVolume::instance().setVolume(float(volume));
    debugOutput("Sounds unmuted");
}

void SoundManager::playSound(const QUrl &sound) {
    m_channel = std::make_unique<QSoundEffect>(this);
    m_channel->setVolume(MasterVolume::instance().volume());
    connect(&MasterVolume::instance(), &MasterVolume::volumeChanged, m_channel.get(),
            &QSoundEffect::setVolume);
    m_channel->setSource(sound);
    m_channel->play();
}

void SoundManager::playChatSaySound() {
    playSound(QUrl("qrc:/assets/sounds/new-message.wav"));
}

} // namespace palvant
