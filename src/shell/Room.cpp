#include "shell/Room.h"

#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesNames.h"
#include "core/session/SoundManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/AuthorizationFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/record/RecordModule.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/share/ShareFacade.h"
#include "platform/rtmp/Connection.h"
#include "platform/widgets/PopUpLayer.h"

namespace palvant::shell {

void enterRoom(const QVariantMap &parameters) {
    QStringList modules{ModulesNames::AUTORIZATION, ModulesNames::PERSONAL_DATA, ModulesNames::CONTROL_PANEL,
                        ModulesNames::USERSLIST,    ModulesNames::PERMISSIONS,   ModulesNames::CHAT,
                        ModulesNames::CONFERENCE,   ModulesNames::RECORD,        ModulesNames::SHARE,
                        ModulesNames::RESOURCES,    ModulesNames::POLLS};
    PlayerType::setRoom(parameters.value("roomName").toString());
    if (PlayerType::isDesktopReplay())
        modules << ModulesNames::RECORD_PLAYBACK;
    PVAPI::initModules(modules, parameters);
}

void leaveRoom() {
    PopUpLayer::closeAllPopUps();
    PVAPI::shareDesktopEnd(); // while there is a connection, so that the room removes the area of the desktop
    PlayerType::setRoom({});
    PVAPI::clearData();
    // Again, since a dialog that has lost its right opens a message box.
    PopUpLayer::closeAllPopUps();
    SoundManager::instance().setVolume(1); // only the bar of a replay can change it
    PVAPI::resourceClearResourcesList();
    PVAPI::getRoles().clear();
    if (rtmp::Connection *connection = PVAPI::getNetConnection())
        connection->close();
    PVAPI::setNetConnection(nullptr);
    SystemEvent::isAllModulesInitialized = false;
    controlpanel::ControlPanelModule::getInstance().model()->title = QString();
}

bool isInMeeting() {
    const rtmp::Connection *connection = PVAPI::getNetConnection();
    return PlayerType::isOnline() && SystemEvent::isAllModulesInitialized && connection &&
           connection->isConnected();
}

static constexpr TextsOf label{"controlpanel"};

QString questionBeforeLeaving(const QString &key) {
    const Field<bool> &record = record::RecordModule::getInstance().model()->record;
    const bool goesOn = permissions::isAllowed({permissions::PermissionVO::ROOM_ADMINISTRATION, record});
    return label(key) + (goesOn ? "<br><br>" + label("recordingGoesOn") : QString());
}

void askToLeave(const std::function<void()> &leave) {
    AlertEX::show({.message = questionBeforeLeaving(),
                   .title = label("headerLeaveConference"),
                   .kind = "leave",
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = label("btnOk"),
                   .cancelLabel = label("btnCancel"),
                   .okHandler = leave});
}

QString endedBy(const ConnectionEvent &event) {
    if (!ModelsFacade::isOfThisRoom(event) || PVAPI::authorizationWasError())
        return {};
    const QString reason = controlpanel::ControlPanelModule::getInstance().model()->disconnectMessage;
    const bool isKnown = !text("controlpanel", "mess_" + reason).isNull();
    return isKnown ? reason : controlpanel::ControlPanelModel::CONNECTION_CLOSE;
}

} // namespace palvant::shell
