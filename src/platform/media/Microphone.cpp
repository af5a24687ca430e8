#include "platform/media/Microphone.h"

namespace palvant::media {

Microphone::~Microphone() = default;

void Microphone::setSettings(const Settings &settings) {
    if (m_settings == settings)
        return;
    m_settings = settings;
    emit settingsChanged();
}

std::shared_ptr<void> Microphone::open() {
    std::shared_ptr<void> use = m_use.lock();
    if (!use)
        m_use = use = std::make_shared<int>();
    return use;
}

int Microphone::activityLevel() const {
    return 0;
}

} // namespace palvant::media
