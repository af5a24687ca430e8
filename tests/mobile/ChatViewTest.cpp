#include "mobile/chat/ChatView.h"
#include "lib/texts/Resource.h"
#include "mobile/chat/MessageList.h"
#include "mobile/chat/WhomUsersPopUp.h"
#include "modules/Participant.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/ChatModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/TextAreaExtended.h"
#include "support/Phone.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QDesktopServices>
#include <QScroller>

using namespace palvant;
using chat::MessageVO;
using mobile::ChatView;
using mobile::MessageList;
using mobile::WhomUsersPopUp;
using room::Room;

namespace {

const QString OWN_ID = "guest1";

// Somebody in the room, with the chat panel before them.
class Reader {
public:
    explicit Reader(Room &room) : m_participant(room, {&permissions, &users, &chat}) {
        m_participant.enter();
        QTRY_VERIFY(m_participant.notices.contains("Room"));
        auto *column = new QVBoxLayout(&m_participant.window);
        column->setContentsMargins(0, 0, 0, 0);
        column->addWidget(new ChatView);
        input = window().findChild<TextAreaExtended *>();
        list = window().findChild<MessageList *>();
        QCoreApplication::processEvents();
    }

    QWidget &window() { return m_participant.window; }
    Button *button(const QString &name) {
        for (Button *button : window().findChildren<Button *>()) {
            if (button->accessibleName().startsWith(name))
                return button;
        }
        return nullptr;
    }
    Button *whom() { return button(text("chat", "labelWhom")); }

    // What is read, without the names.
    QStringList messages() const {
        QStringList texts;
        for (int row = 0; row < list->model()->rowCount(); ++row)
            texts << list->model()->index(row, 0).data().toString().section(": ", 1);
        return texts;
    }

    void say(const QString &text) {
        input->insertPlainText(text);
        test::tap(button(palvant::text("chat", "labelSend")));
    }
    void choose(const QString &name) {
        test::tap(whom());
        auto *chooser = window().findChild<WhomUsersPopUp *>();
        QVERIFY(chooser);
        auto *entries = chooser->findChild<QListView *>();
        const auto found = entries->model()->match(entries->model()->index(0, 0), Qt::DisplayRole, name);
        QVERIFY2(!found.isEmpty(), qPrintable(name));
        entries->scrollTo(found.first());
        QTest::qWait(300); // until it has come in
        test::tap(entries->viewport(), entries->visualRect(found.first()).center());
        QTRY_VERIFY(!window().findChild<WhomUsersPopUp *>());
    }

    permissions::PermissionsModule permissions{std::make_shared<permissions::PermissionsModel>()};
    userslist::UsersListModule users{std::make_shared<userslist::UsersListModel>()};
    chat::ChatModule chat{std::make_shared<chat::ChatModel>()};
    TextAreaExtended *input = nullptr;
    MessageList *list = nullptr;

private:
    test::Participant m_participant;
};

} // namespace

class ChatViewTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }

    void moderation_data() {
        QTest::addColumn<QString>("author");
        QTest::addColumn<bool>("moderates");
        QTest::addColumn<bool>("seesHidden");
        QTest::newRow("author") << OWN_ID << false << true;
        QTest::newRow("moderator") << "boris" << true << true;
        QTest::newRow("anybody else") << "boris" << false << false;
    }
    void moderation() {
        QFETCH(QString, author);
        QFETCH(bool, moderates);
        QFETCH(bool, seesHidden);
        Room room;
        room.usersList.add({.id = "boris", .name = "Boris"});
        room.usersList.add({.id = "anna", .name = "Anna", .role = room::Permissions::HOST});
        Reader reader(room);
        if (moderates)
            room.permissions.grant(OWN_ID, "chatModerationPerm");
        const auto speak = [&](const QString &text) {
            if (author == OWN_ID)
                reader.say(text);
            else
                room.chat.say(author, text);
        };
        const auto moderate = [&](const QString &text, bool hidden) {
            const auto &all = room.chat.find(room::Chat::EVERYBODY)->messages;
            room::Message message = *std::ranges::find(all, text, &room::Message::text);
            message.hidden = hidden;
            room.call("chat", "updateMessages", {room::values(std::vector{message})});
        };

        speak("one");
        QTRY_COMPARE(reader.messages(), QStringList("one"));
        moderate("one", true);
        QTRY_COMPARE(reader.messages(), seesHidden ? QStringList("one") : QStringList());
        moderate("one", false);
        QTRY_COMPARE(reader.messages(), QStringList("one"));

        PVAPI::setChatModeration("preModeration");
        QTRY_COMPARE(PVAPI::getChatModeration(), "preModeration");
        speak("two");
        QVERIFY(room.waitUntil([&] { return room.chat.find(room::Chat::EVERYBODY)->messages.size() == 2; }));
        room.chat.say("anna", "three");
        const QStringList all{"one", "two", "three"};
        QTRY_COMPARE(reader.messages(), seesHidden ? all : QStringList({"one", "three"}));
        moderate("two", false);
        QTRY_COMPARE(reader.messages(), all);
        QCOMPARE(room.complaints(), QStringList());
    }

    void aPrivateChatWaitsToBeRead() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        Reader reader(room);
        room.chat.say("anna", "to all");
        QTRY_COMPARE(reader.messages(), QStringList("to all"));
        room.chat.whisper("anna", "to you", OWN_ID);
        QTRY_COMPARE(PVAPI::chatGetAllChats().size(), 2);
        QCOMPARE(reader.messages(), QStringList("to all"));
        QCOMPARE(reader.whom()->text(), "General chat");

        reader.choose("Anna");
        QCOMPARE(reader.whom()->text(), "Anna");
        QCOMPARE(reader.messages(), QStringList("to you"));
        reader.say("thanks");
        QTRY_COMPARE(reader.messages(), QStringList({"to you", "thanks"}));
        QCOMPARE(room.chat.find(room::Chat::EVERYBODY)->messages.size(), 1u);
        QCOMPARE(room.complaints(), QStringList());
    }

    // A text for one never goes to all.
    void aTextStaysWithItsReader() {
        test::Phone phone;
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        room.hold("chat.getPrivateChat");
        Reader reader(room);
        reader.input->insertPlainText("half");
        phone.showKeyboard();
        reader.choose("Anna");
        QCOMPARE(phone.keyboardHeight(), 0);
        QCOMPARE(reader.whom()->text(), "Anna");
        QCOMPARE(reader.input->toPlainText(), "half");
        QCOMPARE(reader.input->placeholderText(), "Anna:");

        // The chat isn't there yet: another language goes back to the one that is.
        QVERIFY(test::installTexts("ru"));
        QCOMPARE(reader.whom()->text(), "Общий чат");
        QCOMPARE(reader.input->toPlainText(), "");
        reader.say("всем");
        room.release("chat.getPrivateChat");
        QTRY_COMPARE(reader.whom()->text(), "Anna");
        QCOMPARE(reader.input->toPlainText(), "half");

        const QString chatId = PVAPI::chatGetAllChats().last()->id;
        room.call("chat", "removeChat", {chatId});
        QTRY_COMPARE(reader.whom()->text(), "Общий чат");
        QCOMPARE(reader.input->toPlainText(), "");
        QVERIFY(test::installTexts());
        reader.choose("Anna");
        QCOMPARE(reader.input->toPlainText(), "half");
        reader.say(" done");
        QTRY_COMPARE(reader.messages(), QStringList("half done"));
        QCOMPARE(room.chat.find(room::Chat::EVERYBODY)->messages.size(), 1u);
    }

    void writesBeforeThePrivateChatIsThere() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        room.hold("chat.getPrivateChat");
        Reader reader(room);
        reader.choose("Anna");
        reader.say("quick\n");
        const room::Command sent = room.waitFor("chat.addPrivateMessage");
        QCOMPARE(sent.arguments.value(0).toList().value(3), "quick");
        QCOMPARE(sent.arguments.value(1), "anna");
        QTRY_COMPARE(reader.messages(), QStringList("quick"));
    }

    void aTapOpensALinkAsItWasWritten() {
        QDesktopServices::setUrlHandler("http", this, "open");
        QDesktopServices::setUrlHandler("ftp", this, "open");
        Room room;
        Reader reader(room);
        reader.say("see http://a.org/%252F?a=%20 and ftp://a.org/");
        QTRY_COMPARE(reader.messages().size(), 1);
        const QRect row = reader.list->visualRect(reader.list->model()->index(0, 0));
        for (int x = 0; x < row.width(); x += 5)
            test::tap(reader.list->viewport(), {x, row.center().y()});
        m_opened.removeDuplicates();
        QCOMPARE(m_opened, QStringList("http://a.org/%252F?a=%20"));
        m_opened.clear();
        reader.list->setFocus();
        test::type(reader.list, Qt::Key_Home);
        test::type(reader.list, Qt::Key_Return);
        QCOMPARE(m_opened.size(), 1);
        QDesktopServices::unsetUrlHandler("http");
        QDesktopServices::unsetUrlHandler("ftp");
    }

    void whatIsReadStaysInPlace() {
        Room room;
        Reader reader(room);
        QScrollBar *bar = reader.list->verticalScrollBar();
        const auto speak = [&](int from, int to) {
            std::vector<chat::MessagePointer> messages;
            for (int i = from; i < to; ++i) {
                messages.push_back(std::make_shared<MessageVO>());
                messages.back()->messageId = QString::number(i);
                messages.back()->chatId = room::Chat::EVERYBODY;
                messages.back()->message = QString("%1 ").arg(i).repeated(i % 40);
            }
            reader.chat.model()->addMessages(messages);
            QCoreApplication::processEvents();
        };
        const auto top = [&] { return reader.list->indexAt({0, 0}).data().toString(); };

        speak(0, 100);
        QVERIFY(bar->maximum() > 0);
        QCOMPARE(bar->value(), bar->maximum());
        speak(100, 130);
        QCOMPARE(bar->value(), bar->maximum());

        bar->setValue(bar->maximum() / 2);
        const QString read = top();
        const int offset = reader.list->visualRect(reader.list->indexAt({0, 0})).top();
        speak(130, 140);
        speak(140, 150);
        reader.window().resize(500, 300);
        QCoreApplication::processEvents();
        QCOMPARE(top(), read);
        QCOMPARE(reader.list->visualRect(reader.list->indexAt({0, 0})).top(), offset);

        // Under a finger, too: the row goes where that goes.
        const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
        QWidget *area = reader.list->viewport();
        QTest::touchEvent(area, finger.get()).press(0, {100, 100});
        const auto drag = [&](int from, int to) {
            for (int y = from; y != to;)
                QTest::touchEvent(area, finger.get()).move(0, {100, y += from < to ? 2 : -2});
        };
        const int start = bar->value();
        drag(100, 60);
        QTRY_COMPARE(bar->value(), start + 40);
        const QPersistentModelIndex held = reader.list->indexAt({0, 60});
        const int heldAt = reader.list->visualRect(held).top();
        speak(150, 160);
        drag(60, 80);
        QTRY_COMPARE(reader.list->visualRect(held).top(), heldAt + 20);
        QTest::touchEvent(area, finger.get()).release(0, {100, 80});

        QTRY_COMPARE(QScroller::scroller(area)->state(), QScroller::Inactive);
        bar->setValue(bar->maximum());
        speak(160, 161);
        QCOMPARE(bar->value(), bar->maximum());
    }

public slots:
    void open(const QUrl &address) { m_opened << address.toString(QUrl::FullyEncoded); }

private:
    QStringList m_opened;
};

PALVANT_SUITE(ChatViewTest)
#include "ChatViewTest.moc"
