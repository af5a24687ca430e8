#include "desktop/conference/ConferenceButtonsView.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/conference/MicrophoneButton.h"
#include "desktop/controlpanel/BarButton.h"
#include "lib/popups/AlertEX.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/AccessRules.h"

namespace palvant::desktop {

using permissions::PermissionVO;

ConferenceButtonsView::ConferenceButtonsView() {
    auto &model = PVAPI::conferenceGetConferenceModel();
    auto *cameraButton = barButton("cam_off", "btnCamera");
    auto *microphone = new MicrophoneButton;
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(cameraButton);
    row->addWidget(microphone);

    const auto showCamera = [&model, cameraButton] {
        cameraButton->setSelected(model.askedVideo);
        cameraButton->setPicture(model.isSeen() ? "cam" : "cam_off");
    };
    connect(&model, &Record::fieldChanged, cameraButton, showCamera);
    showCamera();
    connect(cameraButton, &QAbstractButton::clicked, this, [&model, showCamera] {
        if (model.askedVideo)
            PVAPI::stopOwnVideoStream();
        else if (findDevice(false))
            PVAPI::startOwnVideoStream();
        showCamera(); // the click has switched the button over already
    });

    permissions::allow(cameraButton,
                       permissions::anyOf({PermissionVO::CONFERENCE_CAMERA_PUBLISH, model.forcedCam}));
    permissions::allow(microphone,
                       permissions::anyOf({PermissionVO::CONFERENCE_MICROPHONE_PUBLISH, model.forcedMic}));
}

bool findDevice(bool isMicrophone) {
    if (!TranslationSettingsManager::showAlert(isMicrophone))
        return true;
    auto &model = PVAPI::conferenceGetConferenceModel();
    Field<bool> &mark = isMicrophone ? model.canTranslateAudio : model.canTranslateVideo;
    mark = false;
    const auto *alert =
        AlertEX::show({.message = text("alerts", isMicrophone ? "messMicMiss" : "messCamMiss"),
                       .title = text("alerts", "labelAttention"),
                       .okLabel = text("alerts", "btnOk")});
    QObject::connect(alert, &QObject::destroyed, &model, [&mark] { mark = true; });
    return false;
}

} // namespace palvant::desktop
