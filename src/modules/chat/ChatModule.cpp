#include "modules/chat/ChatModule.h"

#include "modules/permissions/AccessRules.h"

namespace palvant::chat {

using permissions::allow;
using permissions::PermissionVO;

// The web client's views. The phone's panel follows no rule.
void ChatModule::viewsRegister() {
    allow("SmileyButton", "smileyButton", {PermissionVO::CHAT_INSERT_SMILES});
    allow("ChatView", {}, {PermissionVO::CHAT_WRITE}, {"chatWrite"});
    allow("ChatView", {}, {PermissionVO::CHAT_OPEN_PRIVATE_CHAT}, {"privateChat"});
    allow("ChatView", {}, {PermissionVO::CHAT_ABILITY_ASK_QUESTIONS}, {"questionTabPermission"});
    allow("ChatView", {}, {PermissionVO::CHAT_ABILITY_SEE_QUESTIONS}, {"allQuestions"});
    for (const char *picker : {"fontColorPicker", "backgroundColorPicker"})
        allow("ColorSwatcherPicker", picker, {PermissionVO::CHAT_COLORING});

    allow("MessageItemRenderer", {}, {PermissionVO::CHAT_MODERATION}, {"chatModeration", "hasPermission"});
    allow("ButtonWithIcon", "messageSettingsButton",
          {PermissionVO::CHAT_MODERATION, PermissionVO::CHAT_OPEN_PRIVATE_CHAT, PermissionVO::USER_INFO},
          BasicAccessStrategy::SHOWN, ExtendedAccessStrategy::DISJUNCTION);

    allow("MessageMenu", {}, {PermissionVO::CHAT_MODERATION}, {"chatModeration"});
    // Of the message's menu, then of the settings' one.
    for (const char *item : {"enableButton", "deleteButton", "clearColorsButton", "fontColorMenuGroup",
                             "backgroundColorMenuGroup", "premoderationItem", "modeItem", "userChats",
                             "archiving", "archiveDivider"})
        allow("MenuItem", item, {PermissionVO::CHAT_MODERATION});
    allow("MenuItem", "openPrivateChatButton", {PermissionVO::CHAT_OPEN_PRIVATE_CHAT});
    allow("MenuItem", "chatShowUserInfoButton", {PermissionVO::USER_INFO});
    allow("MenuItem", "messageAfterRoleSeparator",
          {PermissionVO::USER_INFO, PermissionVO::CHAT_OPEN_PRIVATE_CHAT, PermissionVO::ROOM_ADMINISTRATION});
}

} // namespace palvant::chat
