#include "core/PlayerType.h"
#include "modules/Participant.h"
#include "modules/chat/ChatFacade.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::chat;
using room::Room;

namespace {

const QString OWN_ID = "guest1";

struct Client {
    explicit Client(Room &room)
        : participant(room, {ModulesNames::PERMISSIONS, ModulesNames::USERSLIST, ModulesNames::CHAT}) {
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        room.forget();
    }

    test::Participant participant;
    ChatModule &chat = participant.modules.chat;
};

QStringList textsOf(const ChatPointer &chat) {
    QStringList texts;
    for (const MessagePointer &message : chat->messages)
        texts << message->message;
    return texts;
}

} // namespace

class ChatTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void cleanup() { PlayerType::setType(PlayerType::MOBILE); }

    void everyKindOfClientAsksForItsOwn_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<QStringList>("commands");
        const QStringList replay{"chat.getPublicChats", "chat.getChatsSettings"};
        QTest::newRow("mobile") << PlayerType::MOBILE << QStringList("chat.getClientChats");
        QTest::newRow("web") << PlayerType::WEB
                             << QStringList{"chat.getClientChats", "chat.getChatsSettings"};
        QTest::newRow("replay") << PlayerType::ONLINE_REPLAY << replay;
        QTest::newRow("recorder") << PlayerType::SERVER_RECORD << replay;
    }
    void everyKindOfClientAsksForItsOwn() {
        QFETCH(PlayerType::Type, kind);
        QFETCH(QStringList, commands);
        Room room;
        Client client(room);
        room.answer("chat.getChatsSettings",
                    room::values(room::ChatSettings{.showTime = false, .fontSize = 20}));
        PlayerType::setType(kind);
        client.chat.controller()->getData();
        QVERIFY(room.waitFor(commands.last()));
        QCOMPARE(room.commands(), commands);
        QTRY_COMPARE(ModelsFacade::getChatFontSize(), commands.size() > 1 ? 20 : 11);
    }

    void sendsWhatTheParticipantDoes() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        Client client(room);
        ChatModel &model = *client.chat.model();
        PVAPI::sendMessage("public", "");
        PVAPI::addPrivateMessage("anna", "");
        PVAPI::sendMessage("public", " ");
        QCOMPARE(room.waitFor("chat.chatSay").arguments,
                 QVariantList{
                     QVariant(QVariantList{"", false, "public", " ", "5000268", "16777215", "0", "", ""})});
        QTRY_COMPARE(textsOf(model.chats.first()), QStringList(" "));
        const MessagePointer own = model.chats.first()->messages.first();
        QVERIFY(own->novel);

        const MessagePointer copy = own->clone();
        copy->hidden = true;
        PVAPI::updateMessage(*copy);
        QTRY_VERIFY(own->hidden);
        PVAPI::deleteMessage(*own);
        QTRY_VERIFY(model.chats.first()->messages.isEmpty());

        UserChat speakers;
        speakers.name = "Speakers";
        speakers.viewRoles = speakers.writeRoles = {"1", "-1"};
        PVAPI::chatCreateUserChat(speakers);
        QTRY_COMPARE(model.getUserChats().size(), 1u);
        const auto held = model.getUserChats().front();
        PVAPI::sendMessage(held->id, "stays");
        QTRY_COMPARE(held->messages.size(), 1);
        UserChat edited;
        edited.update(*held);
        edited.name = "Guests";
        PVAPI::chatEditUserChat(edited);
        QTRY_COMPARE(held->label(), "Guests");
        QCOMPARE(textsOf(held), QStringList("stays"));
        PVAPI::chatDeleteUserChat(held->id);
        QTRY_VERIFY(model.getUserChats().empty());

        PVAPI::sendMessage("public", "gone soon");
        QTRY_COMPARE(model.chats.first()->messages.size(), 1);
        PVAPI::chatClearPublicChats();
        QTRY_VERIFY(model.chats.first()->messages.isEmpty());
        model.settings.notifications = ChatSettings::SOUND_NOTIFICATION;
        PVAPI::setChatModeration(ChatSettings::PREMODERATION);
        QTRY_COMPARE(PVAPI::getChatModeration(), ChatSettings::PREMODERATION);
        QCOMPARE(model.settings.notifications(), ChatSettings::SOUND_NOTIFICATION);
        QCOMPARE(room.complaints(), QStringList());
    }

    // A message can belong to a chat that isn't in the list. Then the chat is fetched, whatever its kind.
    void fetchesTheChatOfAMessage() {
        Room room;
        Client client(room);
        const ObservableList<Chat> &chats = PVAPI::chatGetAllChats();
        room.chat.open({.type = room::Conversation::USER, .id = "u", .name = "Guests", .viewRoles = {"1"}});
        QTRY_COMPARE(chats.size(), 2);
        PVAPI::deleteChats({chats.last()});
        room.chat.say(OWN_ID, "first", "u");
        room.chat.say(OWN_ID, "second", "u");
        QTRY_COMPARE(chats.size(), 2);
        QTRY_COMPARE(textsOf(chats.last()), QStringList({"first", "second"}));
        QCOMPARE(chats.last()->label(), "Guests");
        QVERIFY(!chats.last()->makeActive);
        QTRY_VERIFY(chats.last()->messages.last()->novel);
    }

    void followsTheServer() {
        Room room;
        Client client(room);
        const ObservableList<Chat> &chats = PVAPI::chatGetAllChats();
        const auto call = [&](const QString &command, const QVariant &argument) {
            room.call("chat", command, {argument});
        };
        const auto labels = [&] {
            QString all;
            for (const ChatPointer &chat : chats)
                all += chat->label() + '/' + textsOf(chat).join(',') + ' ';
            return all.trimmed();
        };
        const auto chat = [](const QString &id, const QString &name,
                             const std::vector<room::Message> &messages = {}) {
            return room::Conversation{
                .type = room::Conversation::USER, .id = id, .messages = messages, .name = name};
        };
        const room::Message message{.id = "m", .chatId = "a", .text = "one"};
        call("addChats", room::values(std::vector{chat("a", "A", {message}), chat("b", "B")}));
        call("addChat", room::values(chat("c", "C")));
        QTRY_COMPARE(labels(), "General chat/ A/one B/ C/");
        call("updateChats", room::values(std::vector{chat("a", "D"), chat("x", "X")}));
        call("updateQuestionsChat",
             room::values(room::Conversation{.type = room::Conversation::QUESTIONS, .id = "q"}));
        call("deleteChats", room::values(std::vector{chat("b", "")}));
        QTRY_COMPARE(labels(), "General chat/ D/one C/ Questions/");
        PVAPI::chatRemoveQuestionsChat();

        // A faulty list changes nothing.
        QVariantList faulty = room::values(std::vector{chat("a", "E"), chat("f", "F")}).toList();
        faulty.removeLast();
        call("updateChats", faulty);
        call("removeChats", QVariantList{0});
        call("clearChats", QVariantList{2, "a", "x"});
        QTRY_COMPARE(labels(), "General chat/ D/ C/");
        call("removeChats", QVariantList{2, "a", "c"});
        QTRY_COMPARE(labels(), "General chat/");
        QCOMPARE(room.complaints().size(), 1);
    }

    void takesTheNewNameOfASender() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        Client client(room);
        room.chat.say("anna", "Hi");
        const ObservableList<MessageVO> &messages = PVAPI::chatGetAllChats().first()->messages;
        QTRY_COMPARE(messages.size(), 1);
        room.usersList.change("anna", [](room::Person &person) { person.name = "Countess"; });
        QTRY_COMPARE(messages.first()->userName(), "Countess");
    }
};

PALVANT_SUITE(ChatTest)
#include "ChatTest.moc"
