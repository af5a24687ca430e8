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
#include "platform/widgets/Scale.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;
using userslist::UserVO;

static constexpr int widestName = 400;

namespace {

// Asks the host before something happens to a participant. The question and its button have the texts of
// these keys.
void ask(const UserVO &user, const QString &right, const char *question, const char *button,
         const std::function<void()> &act) {
    allow(AlertEX::show({.message = richText("menu", question, {user.lineOfText()}),
                         .title = text("menu", "confirmHeader"),
                         .buttons = AlertEX::OK | AlertEX::CANCEL,
                         .okLabel = text("menu", button),
                         .cancelLabel = text("menu", "startBroadcastingCancelLabel"),
                         .okHandler = act}),
          {right});
}

struct Device {
    const char *start, *stop, *question; // the keys of the texts
    Field<QString> UserVO::*status;
    void (*getStatus)(const QString &userId, const ExtendedResponder &responder);
    void (*switchIt)(const QString &userId, bool on);
};

constexpr Device microphone{.start = "startMic",
                            .stop = "stopMicLabel",
                            .question = "stopMic",
                            .status = &UserVO::audioStatus,
                            .getStatus = PVAPI::usersListGetMicStatus,
                            .switchIt = PVAPI::conferenceStartUserMic};
constexpr Device camera{.start = "startCam",
                        .stop = "stopCamLabel",
                        .question = "stopCam",
                        .status = &UserVO::videoStatus,
                        .getStatus = PVAPI::usersListGetCamStatus,
                        .switchIt = PVAPI::conferenceStartUserCam};

// The label is right at once, and doesn't change under the mouse when the server's answer comes. A host can
// also turn on a device to which the participant has no right.
void showStatus(QAction *entry, const UserVO &user, const Device &device) {
    const auto show = [device, entry = QPointer(entry)](const QVariant &status) {
        if (!entry || status.isNull())
            return;
        entry->setData(status);
        entry->setText(text("menu", status == UserVO::ON ? device.stop : device.start));
    };
    show((user.*device.status)());
    if (entry->isEnabled() && entry->isVisible())
        device.getStatus(user.id, {.result = show});
}

} // namespace

void addUserEntries(QMenu *menu, const QString &userId) {
    const std::shared_ptr<UserVO> user = ModelsFacade::getUserById(userId);
    const bool isOther = user && userId != ModelsFacade::getOwnUserId();
    const auto add = [&](const char *label, const QString &right, bool isEnabled, auto act) {
        QAction *entry = menu->addAction(text("menu", label), menu, act);
        entry->setEnabled(isEnabled);
        allow(entry, {right});
        return entry;
    };
    QAction *info = add("userInfo", PermissionVO::USER_INFO, bool(user),
                        [userId] { PVAPI::showUserInfo(userId, "info"); });
    if (user) { // says whose menu this is, also when the rows of the list have moved meanwhile
        const QString name =
            menu->fontMetrics().elidedText(user->lineOfText(), Qt::ElideRight, dp(widestName));
        info->setText(plainLabel(text("menu", "userInfoOf", {name})));
    }
    if (chat::ChatModule::getInstance().isEnabled())
        add("privateChat", PermissionVO::CHAT_OPEN_PRIVATE_CHAT, isOther,
            [userId] { PVAPI::openPrivateChat(userId); });
    add("userPermissions", PermissionVO::ROOM_ADMINISTRATION, bool(user),
        [userId] { PVAPI::showUserPermissions(userId); });
    menu->addMenu(new RoleItem(userId, menu));

    for (const Device &device : {microphone, camera}) {
        QAction *entry = add(device.stop, PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN, isOther, [] {});
        QObject::connect(entry, &QAction::triggered, menu, [entry, user, device] {
            if (entry->data() == UserVO::ON)
                ask(*user, PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN, device.question,
                    "stopBroadcastingOkLabel", [id = user->id(), device] { device.switchIt(id, false); });
            else
                device.switchIt(user->id, true);
        });
        if (user)
            showStatus(entry, *user, device);
    }
    add("userSettings", PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN, isOther,
        [userId] { PVAPI::conferenceChangeUserSettings(userId); });
    add("removeUser", PermissionVO::USERS_BLOCKING, isOther, [user] {
        ask(*user, PermissionVO::USERS_BLOCKING, "removeUserMessage", "removeUserConfirm",
            [id = user->id()] { PVAPI::usersListBlockUser(id); });
    });

    // Somebody else takes the participant's place on the screen, to whom the menu would seem to belong.
    if (user)
        QObject::connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, menu, [userId] {
            if (!ModelsFacade::getUserById(userId))
                closeMenus();
        });
}

} // namespace palvant::desktop
