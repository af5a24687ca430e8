#include "platform/media/MasterVolume.h"

namespace palvant::media {

MasterVolume &MasterVolume::instance() {
    static MasterVolume volume;
    return volume;
}

void MasterVolume::setVolume(float volume) {
    volume = std::clamp(volume, 0.f, 1.f);
    if (m_volume.exchange(volume) != volume)
        emit volumeChanged(volume);
}

} // namespace palvant::media
