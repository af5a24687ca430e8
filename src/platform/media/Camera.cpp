#include "platform/media/Camera.h"

namespace palvant::media {

Camera::~Camera() = default;

void Camera::setSettings(const Settings &settings) {
    if (m_settings == settings)
        return;
    m_settings = settings;
    emit settingsChanged();
}

std::shared_ptr<void> Camera::open() {
    std::shared_ptr<void> use = m_use.lock();
    if (!use)
        m_use = use = std::make_shared<int>();
    return use;
}

} // namespace palvant::media
