#include "modules/chat/ChatModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/LongText.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::chat;

namespace {

// Writes a flow as one text: "*bold*", "<link|address>", "{code of a picture}".
QString described(const TextFlow &flow) {
    QString text;
    for (const FlowElement &element : flow) {
        text += element.isBold              ? '*' + element.text + '*'
                : !element.picture.isNull() ? '{' + element.text + '}'
                : !element.address.isNull() ? '<' + element.text + '|' + element.address + '>'
                                            : element.text;
    }
    return text;
}

MessagePointer message(const QString &id, const QString &chatId, const QString &text = "text") {
    auto message = std::make_shared<MessageVO>();
    message->messageId = id;
    message->chatId = chatId;
    message->message = text;
    return message;
}

ChatPointer chatOf(const QString &type, const QString &id) {
    ChatPointer chat = Chat::getSybclassByType(type);
    chat->id = id;
    return chat;
}

QStringList idsOf(const ObservableList<Chat> &chats) {
    QStringList ids;
    for (const ChatPointer &chat : chats)
        ids << chat->id;
    return ids;
}

} // namespace

class ChatModelTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QVERIFY(test::installTexts());
        m_personalData.model()->setUserId("me");
    }
    void init() { m_model = std::make_unique<ChatModel>(); }

    void composesMessages_data() {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("composed");
        const auto row = [](const char *name, const QString &text, const QString &composed) {
            QTest::newRow(name) << text << composed;
        };
        row("plain", "Hello", "Hello");
        row("markup", "<b>1 & 2</b>", "<b>1 & 2</b>");
        row("link without a scheme", "See www.a.org/x.", "See <www.a.org/x|http://www.a.org/x>.");
        row("link with one", "HTTPS://a.org/?q=1!", "<HTTPS://a.org/?q=1|HTTPS://a.org/?q=1>!");
        row("escapes stay", "http://a.org/%252F", "<http://a.org/%252F|http://a.org/%252F>");
        row("link in brackets", "(http://a.org/b)", "(<http://a.org/b|http://a.org/b>)");
        row("brackets in a link", "(http://a.org/b_(c).)", "(<http://a.org/b_(c)|http://a.org/b_(c)>.)");
        row("no word boundary", "xhttp://a.org", "xhttp://a.org");
        row("www and a blank", "www hello", "<www hello|http://www hello>");
        row("two links", "ftp://a www.b", "<ftp://a|ftp://a> <www.b|http://www.b>");
        row("the marker vanishes", "a*-+b", "ab");
        row("emoticons", "Hi :):)", "Hi {:)}{:)}");
        row("no emoticon in a link", "http://a.org/:D", "<http://a.org/:D|http://a.org/:D>");
        row("aliases", "=) 8=) (devil) :\">", "{=)} {8=)} {(devil)} {:\">}");
        row("codes that mean nothing", ":o ;D ;:) (sweat) ]:-> =-)", ":o ;D ;:) (sweat) ]:-> =-)");
        row("brackets", "(page 8)", "(page {8)}");
        row("right to left", "שלום (עולם) www.a.org", "שלום (עולם) <www.a.org|http://www.a.org>");
    }
    void composesMessages() {
        QFETCH(QString, text);
        QFETCH(QString, composed);
        MessageVO message;
        message.userName = " <i>Ada</i> ";
        message.message = text;
        message.serverTime = QString::number(QDateTime({2024, 7, 9}, {9, 5, 3}).toMSecsSinceEpoch());
        QCOMPARE(described(message.composeMessage(true, true)), "09:05:03 *<i>Ada</i>: *" + composed);
        QCOMPARE(described(message.composeMessage(false, false)).remove(QRegularExpression("[{}]")),
                 "*<i>Ada</i>: *" + QString(composed).remove(QRegularExpression("[{}]")));
    }

    // The texts are so long that it would take minutes to compose them whole.
    void cutsLongMessages_data() {
        QTest::addColumn<QString>("before"); // stands directly before the cut
        QTest::addColumn<QString>("after");
        QTest::addColumn<QString>("end");
        QTest::newRow("words") << "word"
                               << "word"
                               << " word…";
        QTest::newRow("emoticons") << ":)"
                                   << ":)"
                                   << " {:)}…";
        QTest::newRow("a link") << "http://a.org/page"
                                << "s"
                                << " http://a.org/page…";
        QTest::newRow("a link, at a comma") << "http://a.org/1,"
                                            << "2"
                                            << " http://a.org/1,…";
        QTest::newRow("behind a link") << "http://a.org/1 "
                                       << "2"
                                       << " <http://a.org/1|http://a.org/1> …";
    }
    void cutsLongMessages() {
        QFETCH(QString, before);
        QFETCH(QString, after);
        QFETCH(QString, end);
        MessageVO message;
        message.message = QString(longestShown - before.size(), ' ') + before + after.repeated(5'000'000);
        QVERIFY(described(message.composeMessage(false, true)).endsWith(end));
        QVERIFY(message.composeMessage(false, true).size() < 10);
    }

    void hiddenMessagesAreGrey() {
        MessageVO message;
        message.fontColor = 0xFF112233;
        message.backgroundColor = 0xFF445566;
        message.hidden = true;
        QCOMPARE(message.color(), MessageVO::DISABLED_FONT_COLOR);
        QCOMPARE(message.background(), MessageVO::DISABLED_BACKGROUND_COLOR);
        QCOMPARE(message.composeMessage(false, true).first().color, MessageVO::DISABLED_FONT_COLOR);
        message.hidden = false;
        QCOMPARE(message.color(), 0xFF112233);
        QCOMPARE(message.background(), 0xFF445566);
    }

    void recordsTravel() {
        const QVariantList wire{"7",   true,   "public", "Hi", "4279312947", "none", "1700000000000",
                                "ada", " Ada "};
        MessageVO message;
        ParamsReader in(wire);
        message.read(in);
        QCOMPARE(message.fontColor(), 0xFF112233);
        QCOMPARE(toArgument(message).toList(),
                 QVariantList({"7", true, "public", "Hi", "4279312947", "0", "1700000000000", "ada", "Ada"}));

        const QVariantList users{ChatTypes::USER, "9", 0, "Speakers", 1, "5", 2, "5", "7"};
        ParamsReader chats(QVariantList{2} + users + QVariantList{"another.Kind", "3", 0});
        const auto read = chats.readArray<Chat>();
        const auto *userChat = dynamic_cast<const UserChat *>(read[0].get());
        QVERIFY(userChat);
        QCOMPARE(userChat->label(), "Speakers");
        QCOMPARE(toArgument(*userChat).toList(),
                 QVariantList({ChatTypes::USER, "9", 0, "Speakers", 1, "5", 3, "5", "7", "2"}));
        QCOMPARE(read[1]->label(), text("chat", "global"));
    }

    void keepsTheNewestMessages() {
        m_model->addChats({chatOf(ChatTypes::PUBLIC, "public")});
        const ChatPointer chat = m_model->getChatById("public");
        std::vector<MessagePointer> many;
        for (int i = 0; i < 150; ++i)
            many.push_back(message(QString::number(i), "public"));
        many.push_back(message("lost", "nowhere"));
        m_model->addMessages(many);
        QCOMPARE(chat->messages.size(), 100);
        QCOMPARE(chat->messages.first()->messageId(), "50");
        // A message that comes directly after the chat was cleared stays.
        m_model->clearChats({"public"});
        m_model->addMessages({message("150", "public")});
        QTest::qWait(1);
        QCOMPARE(chat->messages.size(), 1);
    }

    void changesWhatIsNamed() {
        m_model->addChats({chatOf(ChatTypes::PUBLIC, "public")});
        const ChatPointer chat = m_model->getChatById("public");
        m_model->addMessages({message("1", "public"), message("2", "public")});
        const MessagePointer held = chat->messages.first();
        m_model->updateMessages(
            {message("1", "public", "new"), message("3", "public"), message("1", "other")});
        QCOMPARE(held->message(), "new");
        m_model->updateMessageSender({{held->userId, "Countess"}});
        QCOMPARE(held->userName(), "Countess");
        m_model->deleteMessages({message("1", "public"), message("1", "other")});
        QCOMPARE(chat->messages.size(), 1);
    }

    void aPrivateChatHasTheNameOfTheMoment() {
        const auto anna = std::make_shared<MessageUserVO>();
        anna->id = "anna";
        anna->name = "Anna";
        const auto chat = std::make_shared<PrivateChat>();
        chat->users = {anna};
        m_model->addChats({chat});
        QSignalSpy changed(&m_model->chats, &ObservableListBase::recordChanged);
        m_model->updateMessageSender({{"anna", "Countess"}, {"boris", "Count"}});
        QCOMPARE(chat->label(), "Countess");
        QCOMPARE(changed.size(), 1);
        m_model->updateMessageSender({{"anna", "Countess"}});
        QCOMPARE(changed.size(), 1);
    }

    void putsChatsInOrder() {
        const ChatPointer a = chatOf(ChatTypes::PRIVATE, "a");
        m_model->addChats({a, chatOf(ChatTypes::PUBLIC, "p"), chatOf(ChatTypes::USER, "u")});
        QVERIFY(a->makeActive);
        m_model->addChats({chatOf(ChatTypes::PUBLIC, "q")});
        QCOMPARE(idsOf(m_model->chats), QStringList({"q", "p", "a", "u"}));

        // If a chat comes again, its new record takes the place of the old one. Only the chat on the screen
        // asks to be shown again.
        m_model->currentChat = "u";
        const ChatPointer again = chatOf(ChatTypes::USER, "u");
        const ChatPointer other = chatOf(ChatTypes::PUBLIC, "a");
        m_model->addChats({again, other});
        QCOMPARE(m_model->chats.last(), again);
        QVERIFY(again->makeActive && !other->makeActive);
        QVERIFY(m_model->isPublicChat("a") && !m_model->isPublicChat("nowhere"));

        m_model->deleteChats({chatOf(ChatTypes::PUBLIC, "u"), chatOf(ChatTypes::PUBLIC, "nowhere")});
        m_model->deleteChat("q");
        QCOMPARE(idsOf(m_model->chats), QStringList({"p", "a"}));
    }

    void updatesChats() {
        m_model->addChats({chatOf(ChatTypes::USER, "u"), chatOf(ChatTypes::PRIVATE, "a")});
        m_model->addMessages({message("1", "u")});
        const auto held = std::dynamic_pointer_cast<UserChat>(m_model->getChatById("u"));
        const auto news = std::dynamic_pointer_cast<UserChat>(chatOf(ChatTypes::USER, "u"));
        news->name = "Speakers";
        m_model->updateChats({news, chatOf(ChatTypes::PUBLIC, "a"), chatOf(ChatTypes::USER, "nowhere")});
        QCOMPARE(held->label(), "Speakers");
        QCOMPARE(held->messages.size(), 1);
        QVERIFY(m_model->isPublicChat("a"));
    }

    void canWrite_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<bool>("can");
        QTest::newRow("in the list") << "5" << true;
        QTest::newRow("not in the list") << "6" << false;
        QTest::newRow("with rights of one's own") << "" << true;
    }
    void canWrite() {
        QFETCH(QString, role);
        UserChat chat;
        chat.writeRoles = {"5", "-1"};
        QVERIFY(!chat.canWrite());
        auto user = std::make_shared<userslist::UserVO>();
        user->id = "me";
        user->role = role;
        m_users.model()->updateUsers({user});
        QTEST(chat.canWrite(), "can");
        m_users.model()->clearModel();
    }

private:
    personaldata::PersonalDataModule m_personalData;
    userslist::UsersListModule m_users{std::make_shared<userslist::UsersListModel>()};
    std::unique_ptr<ChatModel> m_model;
};

PALVANT_SUITE(ChatModelTest)
#include "ChatModelTest.moc"
