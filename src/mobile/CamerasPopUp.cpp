#include "mobile/CamerasPopUp.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/texts/Resource.h"
#include "mobile/MobileManager.h"
#include "modules/conference/ConferenceFacade.h"

namespace palvant::mobile {

CamerasPopUp::CamerasPopUp(const QString &selectedCamera) : ChooserPopUp(text("mobile", "chooseCamera")) {
    const QList<DeviceCamera> cameras = Device::instance().cameras();
    if (cameras.isEmpty())
        addText(text("mobile", "messMobileCamMiss"));
    for (const DeviceCamera &camera : cameras) {
        const QString position = TranslationSettingsManager::getCameraPosition(camera);
        addRow(labelOf(position), labelOf(position) == selectedCamera, [position] {
            MobileManager::instance().settings.setSettings("camera", position);
            TranslationSettingsManager::instance().mobileCamera = position;
            PVAPI::resetOwnStream();
        });
    }
}

QString CamerasPopUp::labelOf(const QString &camera) {
    return camera == TranslationSettingsManager::FRONT  ? text("mobile", "cameraFront")
           : camera == TranslationSettingsManager::BACK ? text("mobile", "cameraBack")
                                                        : camera;
}

} // namespace palvant::mobile
