#include "desktop/chat/ChatArea.h"
#include "desktop/chat/ChatMenu.h"
#include "desktop/chat/ChatView.h"
#include "desktop/chat/MessageMenu.h"
#include "desktop/chat/UserChatSettings.h"
#include "gallery/Gallery.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

using namespace palvant;
using namespace palvant::chat;
using permissions::PermissionVO;

namespace {

// A room with its chat window. Without a list of permissions, the participant is a moderator.
class Room : public QWidget {
public:
    explicit Room(const QStringList &rights = {PermissionVO::CHAT_WRITE, PermissionVO::CHAT_MODERATION,
                                               PermissionVO::CHAT_COLORING, PermissionVO::CHAT_INSERT_SMILES,
                                               PermissionVO::CHAT_OPEN_PRIVATE_CHAT, PermissionVO::USER_INFO,
                                               PermissionVO::ROOM_ADMINISTRATION}) {
        modules.personalData.model()->setUserId("me");
        for (const QString &right : rights)
            ModelsFacade::getOwnPermissionByName(right)->value = true;
        for (const auto &[id, caption] : {std::pair("1", "Listener"), {"2", "Host"}, {"3", "Speaker"}}) {
            auto role = std::make_shared<permissions::RoleVO>();
            role->id = id;
            role->caption = caption;
            ModelsFacade::getRolesList().append(role);
        }
        for (const char *name : {"Mei Tanaka", "Ольга Миронова", "Boris Klein", "Anna Lindholm"}) {
            auto user = std::make_shared<userslist::UserVO>();
            user->id = user->name = name;
            user->role = "1";
            modules.usersList.model()->updateUsers({user});
        }
        open(ChatTypes::PUBLIC, "public");
        open(ChatTypes::QUESTIONS, "questions");
        auto other = std::make_shared<MessageUserVO>();
        other->id = other->name = "Anna Lindholm";
        std::static_pointer_cast<PrivateChat>(open(ChatTypes::PRIVATE, "anna"))->users = {other};
        auto team = std::static_pointer_cast<UserChat>(open(ChatTypes::USER, "team"));
        team->name = "Speakers & hosts";
        say("public", "Anna Lindholm", "Good to see you all. We begin in a minute.");
        say("public", "Mei Tanaka", "Hello from Kyoto :)");
        say("public", "Boris Klein", "The plan is at http://example.org/plan?page=2, see page 2.")
            ->fontColor = 0xFF990033;
        say("public", "Mei Tanaka", "Buy cheap watches!")->hidden = true;
        say("public", "me",
            "I would move the second part to the afternoon: then those who travel can join us.");
        auto note = say("public", "Ольга Миронова", "Спасибо, посмотрю.");
        note->backgroundColor = 0xFF003366;
        note->fontColor = 0xFFFFFFFF;
        modules.chat.model()->settings.mode = ChatSettings::MODE_MODERATION;
    }

    void show(const gallery::Scene &scene, QWidget *content) {
        resize(scene.size);
        new PopUpLayer(this);
        auto *area = new ResizableWindowsContainer(this);
        area->resize(scene.size);
        area->setWindowsChangeable(true);
        auto *window = new ResizableWindow("Chat");
        window->state.widthPercent = 45;
        window->state.heightPercent = 90;
        window->state.xPercent = window->state.yPercent = 5;
        window->setContent(content);
        area->add(window);
    }

    ChatPointer open(const QString &type, const QString &id) {
        const ChatPointer chat = Chat::getSybclassByType(type);
        chat->id = id;
        modules.chat.model()->addChats({chat});
        return chat;
    }
    MessagePointer say(const QString &chatId, const QString &user, const QString &text) {
        auto message = std::make_shared<MessageVO>();
        message->messageId = QString::number(++m_last);
        message->chatId = chatId;
        message->userId = user;
        message->userName = user == "me" ? "Samuel Okoro" : user;
        message->message = text;
        message->serverTime = QString::number(1700000000000 + 47000ll * m_last);
        modules.chat.model()->addMessages({message});
        return message;
    }

    // The views must be deleted before the modules.
    ~Room() { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    Modules modules;

private:
    int m_last = 0;
};

// Puts a menu into the picture. Otherwise it would open as a window of its own.
void lay(QMenu *menu, const QPoint &place) {
    menu->setWindowFlags(Qt::Widget);
    menu->setGeometry(QRect(place, menu->sizeHint()));
    menu->show();
    menu->raise();
}

} // namespace

DESKTOP_PICTURE(desktopChat) {
    auto *room = new Room;
    room->say("anna", "Anna Lindholm", "Are you there?")->novel = true;
    room->show(scene, new desktop::ChatView);
    auto *area = room->findChild<desktop::ChatArea *>();
    area->setCurrentIndex(area->model()->index(1, 0));
    room->findChild<TextAreaExtended *>()->setPlainText("Two lines\nto send");
    return room;
}

DESKTOP_PICTURE(desktopChatOfListener) {
    auto *room = new Room({});
    room->show(scene, new desktop::ChatView);
    return room;
}

DESKTOP_PICTURE(desktopChatMenus) {
    auto *room = new Room;
    room->resize(scene.size);
    lay(new desktop::ChatMenu(room), {20, 20});
    lay(new desktop::MessageMenu(room->modules.chat.model()->chats.first()->messages.first(), room),
        {400, 20});
    return room;
}

DESKTOP_PICTURE(desktopChatForRoles) {
    auto *room = new Room;
    room->show(scene, new desktop::ChatView);
    (new desktop::UserChatSettings(room->modules.chat.model()->getUserChats().front()))->open(room, true);
    return room;
}
