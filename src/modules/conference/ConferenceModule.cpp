#include "modules/conference/ConferenceModule.h"

#include "core/access/AccessService.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"

namespace palvant::conference {

using permissions::allow;
using permissions::PermissionVO;

// The web client's views. The phone's panel follows no rule.
void ConferenceModule::viewsRegister() {
    constexpr auto any = ExtendedAccessStrategy::DISJUNCTION;
    const QString admin = PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION;
    const QString cam = PermissionVO::CONFERENCE_CAMERA_PUBLISH;
    const QString mic = PermissionVO::CONFERENCE_MICROPHONE_PUBLISH;

    // What a host has started, its participant can see and stop.
    const auto allowOrForced = [&](const QString &right, const QString &forced, const QString &viewClass,
                                   const QString &id, const QStringList &fields) {
        AccessService::addStrategy(
            viewClass, id,
            new ExtendedAccessStrategy({{ModelsFacade::getOwnPermissionByName(right)}, {model(), {forced}}},
                                       any, fields));
    };
    allowOrForced(cam, "forcedCam", "TriggerableButtonWithIcon", "cameraButton", BasicAccessStrategy::SHOWN);
    allowOrForced(mic, "forcedMic", "MicrophoneButton", "microphone", BasicAccessStrategy::SHOWN);
    allowOrForced(cam, "forcedCam", "BroadcastComboGroup", {}, {"canVideo"});
    allowOrForced(mic, "forcedMic", "BroadcastComboGroup", {}, {"canAudio"});

    allow("ConferenceView", {}, {admin}, {"conferencePublish"});
    allow("ConferenceView", {}, {mic, cam}, {"presenceRight"}, any);
    allow("SettingsPanel", {}, {admin}, {"conferencePublish"});
    allow("PresenceMenuItem", {}, {cam, mic}, {"rights"}, any);
    allow("CloseButton", "closeOTButton", {admin});
    allow("MenuItem", "conferenceModeration", {admin});
    allow("MenuItem", "conferenceUserPermissionsButton", {PermissionVO::ROOM_ADMINISTRATION});
    allow("MenuItem", "roleButton", {PermissionVO::ROOM_ADMINISTRATION});
    allow("MenuItem", "rendererShowUserInfo", {PermissionVO::USER_INFO});
    allow("MenuItem", "conferenceOpenPrivateChat", {PermissionVO::CHAT_OPEN_PRIVATE_CHAT});
    allow("ButtonWithIcon", "confSettingsButton", {admin, cam, mic}, BasicAccessStrategy::SHOWN, any);
    allow("ButtonWithIcon", "actions",
          {PermissionVO::ROOM_ADMINISTRATION, PermissionVO::USER_INFO, PermissionVO::CHAT_OPEN_PRIVATE_CHAT},
          BasicAccessStrategy::SHOWN, any);
    allow("ButtonWithIcon", "camSettings", {cam});
    allow("ButtonWithIcon", "micSettings", {mic});
    allow("ButtonWithIcon", "wizards", {mic, cam}, BasicAccessStrategy::SHOWN, any);
}

} // namespace palvant::conference
