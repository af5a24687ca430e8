#include "desktop/chat/ChatMenu.h"

#include "desktop/PopupManager.h"
#include "desktop/chat/UserChatSettings.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/ChatModule.h"
#include "modules/permissions/AccessRules.h"
#include "platform/widgets/desktop/Menus.h"

#include <QActionGroup>

namespace palvant::desktop {

using chat::ChatSettings;
using permissions::allow;
using permissions::PermissionVO;

static void showChatSettings(const std::shared_ptr<chat::UserChat> &chat) {
    PopupManager::getInstance().showView([chat] { return new UserChatSettings(chat); }, true);
}

static void askToDelete(const chat::UserChat &chat) {
    AlertEX::show({.message = richText("menu", "deleteUserChat", {chat.name}),
                   .title = text("menu", "confirmHeader"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("menu", "deleteUserChatConfirm"),
                   .cancelLabel = text("menu", "deleteUserChatCancel"),
                   .okHandler = [id = chat.id()] { PVAPI::chatDeleteUserChat(id); }});
}

static void askToClear() {
    AlertEX::show({.message = text("chat", "messClearing"),
                   .title = text("chat", "labelClearing"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("chat", "btnClear"),
                   .cancelLabel = text("chat", "btnCancel"),
                   .okHandler = [] { PVAPI::chatClearPublicChats(); }});
}

ChatMenu::ChatMenu(QWidget *parent) : QMenu(parent) {
    build();
    connect(&Resource::i(), &Resource::textsChanged, this, &ChatMenu::build);
}

void ChatMenu::build() {
    clearMenu(this);
    ChatSettings &settings = ModelsFacade::getChatSettings();
    constexpr TextsOf label{"chat"};

    const Choices yesOrNo{{label("choiceShow"), true}, {label("choiceHide"), false}};
    addChoices(label("menuTime"), yesOrNo, settings.showTime);
    addChoices(label("menuSmileys"), yesOrNo, settings.showSmiles);
    addChoices(label("menuNotifications"),
               {{label("choiceSoundAndVisual"), ChatSettings::ALL_NOTIFICATIONS},
                {label("choiceOnlySound"), ChatSettings::SOUND_NOTIFICATION},
                {label("choiceOnlyVisual"), ChatSettings::VISUAL_NOTIFICATION},
                {label("choiceNoNotifications"), ChatSettings::NO_NOTIFICATION}},
               settings.notifications);
    Choices fonts, sizes;
    for (const char *name : {"Arial", "Times New Roman", "Verdana"})
        fonts.emplaceBack(name, name);
    for (const int size : {8, 9, 10, 11, 12, 14, 16, 18, 20, 22, 24, 26})
        sizes.emplaceBack(QString::number(size), size);
    for (QAction *entry : addChoices(label("menuFont"), fonts, settings.fontName)->actions())
        entry->setFont(QFont(entry->text()));
    addChoices(label("menuFontSize"), sizes, settings.fontSize);

    const auto forModerators = [](QAction *entry) { allow(entry, {PermissionVO::CHAT_MODERATION}); };
    forModerators(addSeparator());
    forModerators(addChoices(label("menuModeration"),
                             {{label("choicePremoderation"), ChatSettings::PREMODERATION},
                              {label("choicePostmoderation"), ChatSettings::POSTMODERATION}},
                             settings.moderation,
                             [](const QVariant &value) { PVAPI::setChatModeration(value.toString()); })
                      ->menuAction());
    forModerators(addChoices(label("menuMode"),
                             {{label("choiceModeModeration"), ChatSettings::MODE_MODERATION},
                              {label("choiceModeView"), ChatSettings::MODE_VIEW}},
                             settings.mode)
                      ->menuAction());
    QMenu *userChats = addMenu(label("menuUserChats"));
    connect(userChats, &QMenu::aboutToShow, this, [userChats] { fillUserChats(userChats); });
    forModerators(userChats->menuAction());
    forModerators(addSeparator());
    forModerators(addAction(label("menuClear"), this, askToClear));
}

QMenu *ChatMenu::addChoices(const QString &label, const Choices &choices, FieldBase &field,
                            const std::function<void(const QVariant &)> &choose) {
    QMenu *menu = addMenu(label);
    auto *group = new QActionGroup(menu);
    for (const auto &[name, value] : choices) {
        QAction *entry = group->addAction(name);
        entry->setCheckable(true);
        entry->setData(value);
    }
    menu->addActions(group->actions());
    connect(menu, &QMenu::aboutToShow, group, [group, &field] {
        for (QAction *entry : group->actions())
            entry->setChecked(entry->data() == field.toVariant());
    });
    connect(group, &QActionGroup::triggered, this, [choose, &field](const QAction *entry) {
        if (choose)
            choose(entry->data());
        else
            field.setVariant(entry->data());
    });
    return menu;
}

void ChatMenu::fillUserChats(QMenu *menu) {
    clearMenu(menu);
    menu->addAction(text("menu", "menuUserChatsAddChat"), menu, [] { showChatSettings(nullptr); });
    const auto chats = chat::ChatModule::getInstance().model()->getUserChats();
    if (!chats.empty())
        menu->addSeparator();
    for (const auto &chat : chats) {
        QMenu *one = menu->addMenu(plainLabel(chat->label()));
        one->addAction(text("menu", "menuUserChatsEditChat"), menu, [chat] { showChatSettings(chat); });
        one->addAction(text("menu", "menuUserChatsDeleteChat"), menu, [chat] { askToDelete(*chat); });
    }
}

} // namespace palvant::desktop
