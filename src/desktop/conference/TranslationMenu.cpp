#include "desktop/conference/TranslationMenu.h"

#include "desktop/conference/AddUserStream.h"
#include "desktop/userslist/RoleItem.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::desktop {

using conference::ConferenceSettings;
using permissions::allow;
using permissions::PermissionVO;

TranslationMenu::TranslationMenu(const conference::TranslationVO &stream, QWidget *parent) : QMenu(parent) {
    setAttribute(Qt::WA_DeleteOnClose);
    setAccessibleName(stream.name);
    if (!stream.userId->isEmpty())
        addUser(stream.userId);
    addChoice(stream);
}

void TranslationMenu::addUser(const QString &userId) {
    allow(addAction(text("menu", "userInfo"), this, [userId] { PVAPI::showUserInfo(userId); }),
          {PermissionVO::USER_INFO});
    QAction *chat =
        addAction(text("menu", "privateChat"), this, [userId] { PVAPI::openPrivateChat(userId); });
    chat->setEnabled(userId != ModelsFacade::getOwnUserId());
    allow(chat, {PermissionVO::CHAT_OPEN_PRIVATE_CHAT});
    allow(addAction(text("menu", "userPermissions"), this, [userId] { PVAPI::showUserPermissions(userId); }),
          {PermissionVO::ROOM_ADMINISTRATION});
    addMenu(new RoleItem(userId, this));
}

void TranslationMenu::addChoice(const conference::TranslationVO &stream) {
    const std::shared_ptr<conference::TranslationVO> slot = stream.clone();
    if (ModelsFacade::getConferenceSettings().moderation() == ConferenceSettings::PREMODERATION)
        allow(addAction(text("conference", "chooseUser"), this, [slot] { AddUserStream::showFor(*slot); }),
              {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION});
    if (slot->userId->isEmpty())
        return;
    allow(addAction(text("conference", "removeUser"), this,
                    [slot] {
                        slot->userId = "";
                        PVAPI::updateTranslationWindow(*slot);
                    }),
          {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION});
}

} // namespace palvant::desktop
