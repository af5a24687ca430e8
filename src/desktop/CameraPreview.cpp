#include "desktop/CameraPreview.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant::desktop {

using Manager = TranslationSettingsManager;

void CameraPreview::open(const QString &cameraName) {
    stop();
    m_isOn = true;
    Manager::requestCamera([self = QPointer(this), cameraName, turn = m_turn](const QString &answer) {
        if (!self || self->m_turn != turn)
            return;
        if (answer != Manager::GRANTED)
            return emit self->failed();
        // A device can't be opened twice. The chosen camera may be broadcasting, so the preview shares it.
        const auto own = Manager::instance().chosenCamera();
        const bool isOwn = own && own->name == cameraName;
        self->m_camera.setSettings({.device = cameraName});
        media::Camera *const camera = isOwn ? Manager::instance().camera() : &self->m_camera;
        connect(camera, &media::Camera::failed, self, &CameraPreview::cameraFailed, Qt::UniqueConnection);
        self->attach(camera, true);
    });
}

void CameraPreview::stop() {
    m_isOn = false;
    ++m_turn;
    detach();
}

// The last picture must not stay: the camera would seem to work.
void CameraPreview::cameraFailed() {
    detach();
    emit failed();
}

void CameraPreview::tellFaults() {
    connect(this, &CameraPreview::failed, this, [this] {
        if (m_isOn)
            AlertEX::show({.message = text("wizards", "cameraFault"), .comesByItself = true});
    });
}

// Draws an empty frame until there is a picture.
void CameraPreview::paintEvent(QPaintEvent *event) {
    if (frame().isNull()) {
        QPainter painter(this);
        paintPanel(painter, rect(), theme::background, theme::radiusSmall, theme::divider);
    }
    VideoDisplay::paintEvent(event);
}

} // namespace palvant::desktop
