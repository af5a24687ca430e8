#include "desktop/chat/MessageMenu.h"

#include "desktop/userslist/UserEntries.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/permissions/AccessRules.h"
#include "platform/widgets/ColorSwatcherPanel.h"
#include "platform/widgets/desktop/Menus.h"

#include <QClipboard>
#include <QGuiApplication>

namespace palvant::desktop {

using chat::MessageVO;
using permissions::allow;
using permissions::PermissionVO;

MessageMenu::MessageMenu(const chat::MessagePointer &message, QWidget *parent)
    : QMenu(parent), m_message(message) {
    setAttribute(Qt::WA_DeleteOnClose);
    setAccessibleName(message->lineOfText());
    addAction(text("chat", "menuCopy"), this,
              [message] { QGuiApplication::clipboard()->setText(message->message); });
    addSeparator();
    addUserEntries(this, message->userId);
    addSeparator();
    addChanges();
}

void MessageMenu::addChanges() {
    addPalette(text("chat", "labelFontColor"), &MessageVO::fontColor);
    addPalette(text("chat", "labelBackgroundColor"), &MessageVO::backgroundColor);
    const auto add = [this](const QString &label, auto run) {
        allow(addAction(label, this, run), {PermissionVO::CHAT_MODERATION});
    };
    add(text("chat", "menuClearColors"), [this] {
        change([](MessageVO &message) {
            message.fontColor = MessageVO::DEFAULT_FONT_COLOR;
            message.backgroundColor = MessageVO::DEFAULT_BACKGROUND_COLOR;
        });
    });
    const bool hides = !m_message->hidden; // another moderator may do the same while the menu is open
    add(text("chat", hides ? "menuHide" : "menuShow"),
        [this, hides] { change([hides](MessageVO &message) { message.hidden = hides; }); });
    add(text("chat", "menuDelete"), [this] { askToDelete(); });
}

void MessageMenu::addPalette(const QString &label, Field<QRgb> MessageVO::*color) {
    QMenu *menu = addMenu(label);
    auto *palette = new ColorSwatcherPanel;
    palette->setAccessibleName(label);
    palette->setSelectedColor((*m_message).*color);
    addControl(menu, palette);
    connect(palette, &ColorSwatcherPanel::selected, this, [this, color](QRgb chosen) {
        change([&](MessageVO &message) { message.*color = chosen; });
        closeMenus();
    });
    allow(menu->menuAction(), {PermissionVO::CHAT_MODERATION});
}

void MessageMenu::change(const std::function<void(MessageVO &)> &apply) {
    const auto changed = m_message->clone();
    apply(*changed);
    PVAPI::updateMessage(*changed);
}

void MessageMenu::askToDelete() {
    AlertEX::show({.message = text("chat", "messDeleting"),
                   .title = text("chat", "labelDelete"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("chat", "btnDelete"),
                   .cancelLabel = text("chat", "btnCancel"),
                   .okHandler = [message = m_message] { PVAPI::deleteMessage(*message); }});
}

} // namespace palvant::desktop
