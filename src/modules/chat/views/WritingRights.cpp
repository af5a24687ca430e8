#include "modules/chat/views/WritingRights.h"

#include "modules/chat/model/UserChat.h"
#include "modules/permissions/AccessRules.h"
#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/model/UserVO.h"

namespace palvant::chat {

using permissions::PermissionVO;

static permissions::Conditions toAsk() {
    return permissions::anyOf(
        {PermissionVO::CHAT_ABILITY_ASK_QUESTIONS, PermissionVO::CHAT_ABILITY_SEE_QUESTIONS});
}

bool mayWriteIn(const Chat *chat) {
    if (chat && chat->type == ChatTypes::QUESTIONS)
        return toAsk().hold();
    const auto *forRoles = dynamic_cast<const UserChat *>(chat);
    return permissions::isAllowed({PermissionVO::CHAT_WRITE}) && (!forRoles || forRoles->canWrite());
}

void followWritingRights(QObject *view, const std::function<void()> &check) {
    permissions::Conditions({PermissionVO::CHAT_WRITE}).watch(view, check);
    toAsk().watch(view, check);
    QObject::connect(&ModelsFacade::getUsersList(), &ObservableListBase::recordChanged, view,
                     [check](const Record *, const QString &field) {
                         if (field == "role")
                             check();
                     });
    check();
}

} // namespace palvant::chat
