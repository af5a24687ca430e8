#include "desktop/userslist/UserEntries.h"

#include "desktop/userslist/RoleItem.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/ChatModule.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"

namespace palvant::desktop {

using permissions::PermissionVO;
using userslist::UserVO;

void addUserEntries(QMenu *menu, const QString &userId) {
    const bool isHere = ModelsFacade::getUserById(userId) != nullptr;
    const auto add = [&](const QString &label, const QString &permission, bool isEnabled, auto act) {
        QAction *entry = menu->addAction(text("menu", label), menu, [act, userId] { act(userId); });
        entry->setEnabled(isEnabled);
        permissions::allow(entry, {permission});
    };
    add("userInfo", PermissionVO::USER_INFO, isHere,
        [](const QString &id) { PVAPI::showUserInfo(id, "info"); });
    if (chat::ChatModule::getInstance().isEnabled())
        add("privateChat", PermissionVO::CHAT_OPEN_PRIVATE_CHAT,
            isHere && userId != ModelsFacade::getOwnUserId(), PVAPI::openPrivateChat);
    add("userPermissions", PermissionVO::ROOM_ADMINISTRATION, isHere, PVAPI::showUserPermissions);
    menu->addMenu(new RoleItem(userId, menu));
}

// --- Microphone and camera

namespace {

struct Device {
    const char *start, *stop, *question; // the keys of the texts
    void (*getStatus)(const QString &userId, const ExtendedResponder &responder);
    void (*switchIt)(const QString &userId, bool on);
};

constexpr Device microphone{.start = "startMic",
                            .stop = "stopMicLabel",
                            .question = "stopMic",
                            .getStatus = PVAPI::usersListGetMicStatus,
                            .switchIt = PVAPI::conferenceStartUserMic};
constexpr Device camera{.start = "startCam",
                        .stop = "stopCamLabel",
                        .question = "stopCam",
                        .getStatus = PVAPI::usersListGetCamStatus,
                        .switchIt = PVAPI::conferenceStartUserCam};

void askToStop(const Device &device, const QString &userId) {
    AlertEX::show({.message = text("menu", device.question),
                   .title = text("menu", "confirmHeader"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("menu", "stopBroadcastingOkLabel"),
                   .cancelLabel = text("menu", "startBroadcastingCancelLabel"),
                   .okHandler = [stop = device.switchIt, userId] { stop(userId, false); }});
}

void addDevice(QMenu *menu, const QString &userId, const Device &device) {
    QAction *entry = menu->addAction(text("menu", device.stop));
    entry->setEnabled(userId != ModelsFacade::getOwnUserId() && ModelsFacade::getUserById(userId));
    QObject::connect(entry, &QAction::triggered, menu, [=] {
        if (entry->data() == UserVO::OFF)
            device.switchIt(userId, true);
        else
            askToStop(device, userId);
    });
    const permissions::Conditions mayControl{PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN};
    permissions::allow(entry, mayControl);
    if (!permissions::isAllowed(mayControl))
        return;
    device.getStatus(userId, {.result = [device, entry = QPointer(entry)](const QVariant &status) {
                         if (!entry)
                             return;
                         entry->setData(status);
                         entry->setText(text("menu", status == UserVO::OFF ? device.start : device.stop));
                     }});
}

} // namespace

void addDeviceEntries(QMenu *menu, const QString &userId) {
    addDevice(menu, userId, microphone);
    addDevice(menu, userId, camera);
}

} // namespace palvant::desktop
