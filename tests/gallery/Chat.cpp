/*
 * Draws the phone's chat panel in several situations, and a table of the smileys. A picture fills
 * a Room, which holds the modules and writes straight into the chat model: first a chat is opened,
 * then messages are added under the id of that chat. panel() then builds the page and ties the
 * life of the Room to it. Steps that act on the finished widgets, such as typing or clicking, wait
 * for a zero timer.
 */
#include "gallery/Gallery.h"
#include "lib/smileys/SmileysLibrary.h"
#include "mobile/chat/ChatView.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/Theme.h"

using namespace palvant;
using namespace palvant::chat;
using permissions::PermissionVO;

namespace {

// The modules that the chat panel needs. The user's own id is "me".
struct Room {
    Modules modules;
    ChatModel *model = modules.chat.model();

    // One value serves both the right to write and the right to open private chats. With false the
    // user can do neither.
    explicit Room(bool mayWrite = true) {
        modules.personalData.model()->setUserId("me");
        for (const QString &right : {PermissionVO::CHAT_WRITE, PermissionVO::CHAT_OPEN_PRIVATE_CHAT})
            ModelsFacade::getOwnPermissionByName(right)->value = mayWrite;
    }

    void say(const QString &chatId, const QString &userId, const QString &name, const QString &text,
             bool hidden = false) {
        auto message = std::make_shared<MessageVO>();
        // The counter goes up before use, so ids start at "1" and stay unique within a Room.
        message->messageId = QString::number(++m_last);
        message->chatId = chatId;
        message->userId = userId;
        message->userName = name;
        message->message = text;
        message->hidden = hidden;
        // A fixed start and a step of 47000 keep the messages in order and make the times equal in
        // each run. The first message gets 1700000047000.
        message->serverTime = QString::number(1700000000000 + 47000ll * m_last);
        model->addMessages({message});
    }

    // The type decides which subclass of Chat is created. The chat gets its id before the model
    // sees it.
    ChatPointer open(const QString &type, const QString &id) {
        const ChatPointer chat = Chat::getSybclassByType(type);
        chat->id = id;
        model->addChats({chat});
        return chat;
    }
    void openPrivate(const QString &id, const QString &name) {
        auto other = std::make_shared<MessageUserVO>();
        other->id = id;
        other->name = name;
        // The cast relies on the type PRIVATE giving a PrivateChat. The id of the other person is
        // also the id of the chat, so messages for this chat are sent to "anna" and the like.
        std::static_pointer_cast<PrivateChat>(open(ChatTypes::PRIVATE, id))->users = {other};
    }

private:
    int m_last = 0;
};

QWidget *panel(const std::shared_ptr<Room> &room) {
    auto *view = new QWidget;
    // The layer for pop-ups belongs to this page and is made before the view.
    new PopUpLayer(view);
    auto *column = new QVBoxLayout(view);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(new mobile::ChatView);
    // The lambda does nothing but hold a copy of the pointer. The connection lasts until the page
    // is destroyed, which keeps the models alive for the view; without it the Room would end when
    // the picture's function returns.
    QObject::connect(view, &QObject::destroyed, [room] {});
    return view;
}

void talk(Room &room, const QString &chat) {
    // The lines differ in what the view has to cope with: text smileys, a link followed directly
    // by a comma, a long text, Cyrillic, Hebrew that runs from right to left with brackets in it,
    // and an address without a scheme. Those from "me" are the user's own.
    room.say(chat, "anna", "Anna Lindholm", "Good to see you all. We begin in a minute.");
    room.say(chat, "mei", "Mei Tanaka", "Hello from Kyoto :)");
    room.say(chat, "boris", "Boris Klein",
             "The plan is at http://example.org/plan?page=2, please have a look at page 2.");
    room.say(
        chat, "me", "Samuel Okoro",
        "I would move the second part to the afternoon: then those who travel can join us, and nobody has "
        "to get up at five in the morning ;)");
    room.say(chat, "olga", "Ольга Миронова", "Спасибо, посмотрю. А где прошлогодний?");
    room.say(chat, "noa", "Noa", "שלום לכולם! (נתראה מחר)");
    room.say(chat, "me", "Samuel Okoro", "Here it is: www.example.org/2023");
}

} // namespace

PICTURE(chatPublic) {
    const auto room = std::make_shared<Room>();
    room->open(ChatTypes::PUBLIC, "public");
    talk(*room, "public");
    return panel(room);
}

PICTURE(chatPrivate) {
    const auto room = std::make_shared<Room>();
    room->openPrivate("anna", "Anna Lindholm");
    // All lines go into Anna's chat, including those of the other speakers.
    talk(*room, "anna");
    return panel(room);
}

PICTURE(chatEmpty) {
    const auto room = std::make_shared<Room>();
    room->open(ChatTypes::PUBLIC, "public");
    return panel(room);
}

PICTURE(chatOnlyToRead) {
    const auto room = std::make_shared<Room>(false);
    room->open(ChatTypes::PUBLIC, "public");
    talk(*room, "public");
    return panel(room);
}

PICTURE(chatLongNames) {
    const auto room = std::make_shared<Room>();
    const QString name = "Константин Константинопольский-Заболоцкий, председатель товарищества собственников";
    room->openPrivate("konstantin", name);
    // Every third message, from i = 0, is the user's own. Even ones are 140 letters without a
    // place to break the line. Those with i = 6, 16 and so on up to 96 are hidden, ten in all.
    for (int i = 0; i < 100; ++i)
        room->say("konstantin", i % 3 ? "konstantin" : "me", i % 3 ? name : "Samuel Okoro",
                  i % 2 ? "Да" : QString(140, 'm'), i % 10 == 6);
    QWidget *page = panel(room);
    // Runs when the event loop turns, after the page has been returned. The page is also the
    // context, so the call is dropped if the page is deleted first.
    QTimer::singleShot(
        0, page, [page] { page->findChild<TextAreaExtended *>()->setPlainText("One\nTwo\nThree\nFour"); });
    return page;
}

PICTURE(chatWithKeyboard) {
    const auto room = std::make_shared<Room>();
    room->openPrivate("anna", "Anna Lindholm");
    talk(*room, "anna");
    QWidget *page = panel(room);
    // Keeps two fifths of the height free at the bottom, where a screen keyboard would be: 320 of
    // 800.
    page->layout()->setContentsMargins(0, 0, 0, scene.size.height() * 2 / 5);
    QTimer::singleShot(0, page, [page] {
        auto *input = page->findChild<TextAreaExtended *>();
        // Inserting leaves the cursor behind the text, whereas setPlainText() would put it at the
        // start.
        input->insertPlainText("Just between us: I think so too.");
        input->setFocus();
    });
    return page;
}

PICTURE(chatRecipients) {
    const auto room = std::make_shared<Room>();
    room->open(ChatTypes::PUBLIC, "public");
    room->open(ChatTypes::QUESTIONS, "questions");
    room->openPrivate("anna", "Anna Lindholm");
    for (const char *name : {"Mei Tanaka", "Ольга Миронова", "Boris Klein"}) {
        auto user = std::make_shared<userslist::UserVO>();
        // The name doubles as the id, so the names in this list must differ.
        user->id = name;
        user->name = name;
        room->modules.usersList.model()->updateUsers({user});
    }
    QWidget *page = panel(room);
    // Takes the first button in the order of the child widgets, so the picture depends on the
    // order in which the view creates them. With no button at all, first() would fail.
    QTimer::singleShot(0, page, [page] { page->findChildren<Button *>().first()->click(); });
    return page;
}

PICTURE(smileys) {
    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);
    int column = 0;
    for (const SmileyVO &smiley : SmileysLibrary::smileysArray()) {
        for (int row = 0; row < 3; ++row) {
            // Gives 20, 40 and 80 pixels for the rows 0, 1 and 2.
            const int side = 20 << row;
            auto *icon = new QLabel;
            icon->setPixmap(picture(smiley.smileyClass, theme::text, {side, side}, 1));
            icon->setAlignment(Qt::AlignCenter);
            grid->addWidget(icon, row, column);
        }
        // The typed form stands below the three sizes. The column moves on only here, after the
        // smiley has filled all four rows.
        grid->addWidget(new Label("caption", smiley.input), 3, column++, Qt::AlignCenter);
    }
    return page;
}
