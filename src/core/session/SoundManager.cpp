#include "core/session/SoundManager.h"

#include "core/session/AppSession.h"
#include "lib/log/LogUtil.h"
#include "platform/media/MasterVolume.h"
#include "platform/media/SoundClip.h"

namespace palvant {

using media::MasterVolume;

SoundManager::SoundManager(QObject *parent) : Manager(NAME, parent) {
    dispatchInitialized();
}

SoundManager::~SoundManager() = default;

SoundManager &SoundManager::instance() {
    return *static_cast<SoundManager *>(AppSession::session().getManagerByName(NAME));
}

void SoundManager::setVolume(double volume) {
    this->volume = volume;
    MasterVolume::instance().setVolume(float(volume));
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

void SoundManager::playSound(const QString &path) {
    m_channel = nullptr;
    m_channel = std::make_unique<media::SoundClip>(path);
}

void SoundManager::playChatSaySound() {
    playSound(":/assets/sounds/new-message.wav");
}

} // namespace palvant
