#include "lib/clock/Clock.h"
#include "mobile/ChatReader.h"
#include "modules/chat/ChatFacade.h"
#include "platform/widgets/Label.h"
#include "support/Phone.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QDesktopServices>
#include <QScroller>

using namespace palvant;
using chat::MessageVO;
using permissions::PermissionVO;
using room::Room;
using test::ChatReader;

class ChatViewTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }

    // A text that was typed for one participant is never sent to everybody.
    void aTextStaysWithItsReader() {
        test::Phone phone;
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        room.hold("chat.getPrivateChat");
        ChatReader reader(room);
        reader.input->setFocus();
        reader.input->insertPlainText("half");
        phone.showKeyboard();
        reader.choose("Anna");
        QVERIFY(reader.input->hasFocus());
        QCOMPARE(phone.keyboardHeight(), 0);
        QCOMPARE(reader.whom()->text(), "Anna");
        QCOMPARE(reader.input->toPlainText(), "half");
        QCOMPARE(reader.input->placeholderText(), "Anna:");

        // The private chat isn't open yet. When the language changes, the view goes back to the chat that is
        // open.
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

    void aNarrowViewNamesTheReaderOnlyInItsTitle() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        ChatReader reader(room);
        reader.window().resize(360, 300);
        reader.window().findChild<mobile::ChatView *>()->showTitle(false); // as above a soft keyboard
        const auto titles = [&] {
            QStringList all;
            for (const Label *label : reader.window().findChildren<Label *>())
                all << (label->isVisible() ? label->text() : "");
            return all;
        };
        reader.choose("Anna");
        QTRY_VERIFY(titles().contains("Anna"));
        QCOMPARE(reader.whom()->text(), "");
        QVERIFY(reader.input->width() > 360 / 2);
        reader.choose("General chat");
        QVERIFY(!titles().contains("General chat"));
    }

    // On the screen keyboard, Enter begins a new line, since there is no other key for that.
    void enterSendsFromAComputersKeyboard() {
        test::Phone phone;
        Room room;
        ChatReader reader(room);
        reader.input->setFocus();
        const auto enter = [&](Qt::KeyboardModifiers modifiers = {}) {
            test::type(reader.input, Qt::Key_Return, modifiers);
            reader.input->insertPlainText("x");
        };
        enter();
        enter(Qt::ShiftModifier);
        enter(Qt::ControlModifier);
        phone.showKeyboard();
        enter();
        QCOMPARE(reader.input->toPlainText(), "x\nx\nx\nx");
        phone.hideKeyboard();
        enter();
        QTRY_COMPARE(reader.messages(), QStringList("x\nx\nx\nx"));
        QCOMPARE(reader.input->toPlainText(), "x");
    }

    // Whoever writes Korean always has an unfinished syllable at the end of the text.
    void theLastSyllableComesOnceAndToItsReader() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        ChatReader reader(room);
        reader.input->setFocus();
        const auto send = [&] { test::tap(reader.button(text("chat", "labelSend"))); };
        const auto completeAgain = [&] { test::compose(reader.input, "녕"); }; // as ibus does, a moment later
        test::compose(reader.input, "안", "녕");
        send();
        completeAgain();
        QTRY_COMPARE(reader.messages(), QStringList("안녕"));
        QCOMPARE(reader.input->toPlainText(), "");
        QVERIFY(reader.input->hasFocus());
        test::compose(reader.input, "", "녕");
        test::compose(reader.input, "녕");
        QCOMPARE(reader.input->toPlainText(), "녕");

        reader.choose("Anna");
        QTRY_COMPARE(reader.messages(), QStringList());
        test::compose(reader.input, "안", "녕");
        room.call("chat", "removeChat", {PVAPI::chatGetPrivateChatByUserId("anna")->id()});
        QTRY_COMPARE(reader.whom()->text(), "General chat");
        completeAgain();
        QCOMPARE(reader.input->toPlainText(), "");
        reader.choose("Anna");
        QCOMPARE(reader.input->toPlainText(), "녕안녕");
    }

    void writesBeforeThePrivateChatIsThere() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        room.hold("chat.getPrivateChat");
        ChatReader reader(room);
        reader.choose("Anna");
        reader.say("quick\n");
        const room::Command sent = room.waitFor("chat.addPrivateMessage");
        QCOMPARE(sent.arguments.value(0).toList().value(3), "quick");
        QCOMPARE(sent.arguments.value(1), "anna");
        QTRY_COMPARE(reader.messages(), QStringList("quick"));
    }

    // It may take a while until a lost connection is noticed.
    void whatIsWrittenIntoADeadLineComesBack() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        ChatReader reader(room);
        for (const char *command : {"chat.chatSay", "chat.addPrivateMessage"})
            room.hold(command);
        reader.say("Can you hear me?");
        reader.say("Hello?");
        reader.choose("Anna");
        QTRY_COMPARE(reader.input->placeholderText(), "Anna:");
        reader.say("Only you");
        reader.input->insertPlainText("I think");
        room.hangUp();
        QTRY_COMPARE(reader.input->toPlainText(), "I think\nOnly you");
        reader.input->clear();
        reader.choose("General chat");
        QCOMPARE(reader.input->toPlainText(), "Can you hear me?\nHello?");
    }

    void aHostDecidesWhoWrites() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        ChatReader reader(room);
        const auto grant = [&](const QString &right, bool value) {
            room.permissions.grant(room.clients().at(0)->userId, right, value);
        };
        reader.input->insertPlainText("half");
        grant(PermissionVO::CHAT_WRITE, false);
        QTRY_VERIFY(!reader.input->isEnabled());
        reader.say("");
        grant(PermissionVO::CHAT_OPEN_PRIVATE_CHAT, false);
        grant(PermissionVO::CHAT_WRITE, true);
        QTRY_VERIFY(reader.input->isEnabled());
        QCOMPARE(reader.input->toPlainText(), "half");
        test::tap(reader.whom());
        QCOMPARE(reader.window()
                     .findChild<mobile::WhomUsersPopUp *>()
                     ->findChild<QListView *>()
                     ->model()
                     ->rowCount(),
                 1);
    }

    void whoIsRefusedAPrivateChatWritesToTheOthersAgain() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        room.hold("chat.getPrivateChat");
        room.fail("chat.getPrivateChat");
        ChatReader reader(room);
        reader.choose("Anna");
        QCOMPARE(reader.whom()->text(), "Anna");
        reader.input->insertPlainText("for Anna alone");
        room.release("chat.getPrivateChat");
        QTRY_COMPARE(reader.whom()->text(), "General chat");
        QCOMPARE(reader.input->toPlainText(), "");
    }

    void newMessagesElsewhereAreMarked() {
        Room room;
        room.usersList.add({.id = "anna", .name = "Anna"});
        ChatReader reader(room);
        const auto mark = [&] { return reader.whom()->accessibleDescription(); };
        room.chat.say("anna", "For all");
        QTRY_COMPARE(reader.messages(), QStringList("For all"));
        QCOMPARE(mark(), "");
        room.chat.whisper("anna", "For you", room.clients().at(0)->userId);
        QTRY_COMPARE(mark(), "New messages");
        reader.choose("Anna");
        QTRY_COMPARE(reader.messages(), QStringList("For you"));
        QCOMPARE(mark(), "");
        room.chat.say("anna", "For all again");
        QTRY_COMPARE(mark(), "New messages");
    }

    void aTapOpensALinkAsItWasWritten() {
        QDesktopServices::setUrlHandler("http", this, "open");
        QDesktopServices::setUrlHandler("ftp", this, "open");
        Room room;
        ChatReader reader(room);
        reader.say("see http://a.org/%252F?a=%20 and ftp://a.org/");
        QTRY_COMPARE(reader.messages().size(), 1);
        const QRect row = reader.list->visualRect(reader.list->model()->index(0, 0));
        for (int x = 0; x < row.width(); x += 5)
            test::tap(reader.list->viewport(), {x, row.center().y()});
        m_opened.removeDuplicates();
        QCOMPARE(m_opened, QStringList("http://a.org/%252F?a=%20"));
        m_opened.clear();
        const auto drag = [&](int from, int to) {
            QTest::mousePress(reader.list->viewport(), Qt::LeftButton, {}, {from, row.center().y()});
            QTest::mouseRelease(reader.list->viewport(), Qt::LeftButton, {}, {to, row.center().y()});
        };
        for (int x = 0; x < row.width(); x += 20)
            drag(2, x);
        QCOMPARE(m_opened, QStringList());
        reader.list->setFocus();
        test::type(reader.list, Qt::Key_Home);
        test::type(reader.list, Qt::Key_Return);
        QCOMPARE(m_opened.size(), 1);
        QDesktopServices::unsetUrlHandler("http");
        QDesktopServices::unsetUrlHandler("ftp");
    }

    // A text of any length takes no more room than the longest text that is shown.
    void endlessTextsAreCut() {
        Room room;
        ChatReader reader(room);
        int height = 0;
        for (const int length : {20'000, 200'000}) {
            reader.say(QString("www.a.org :) ").repeated(length / 13));
            QTRY_COMPARE(reader.messages().size(), 1);
            const int now = reader.list->visualRect(reader.list->model()->index(0, 0)).height();
            QVERIFY(height == 0 || height == now);
            height = now;
            PVAPI::chatGetAllChats().first()->clearMessages();
            QTRY_COMPARE(reader.messages(), QStringList());
        }
    }

    void whatIsReadStaysInPlace() {
        Room room;
        ChatReader reader(room);
        SteppedClock clock;
        QScrollBar *bar = reader.list->verticalScrollBar();
        const auto speak = [&](int from, int to) {
            std::vector<chat::MessagePointer> messages;
            for (int i = from; i < to; ++i) {
                messages.push_back(std::make_shared<MessageVO>());
                messages.back()->messageId = QString::number(i);
                messages.back()->chatId = room::Chat::EVERYBODY;
                messages.back()->message = QString("%1 ").arg(i).repeated(i % 40);
            }
            chat::ChatModule::getInstance().model()->addMessages(messages);
            clock.step(34);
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

        // The server sends the chat again, without its first messages.
        const auto anew = std::make_shared<chat::Chat>();
        anew->id = room::Chat::EVERYBODY;
        for (const auto &message : chat::ChatModule::getInstance().model()->chats.first()->messages)
            anew->addMessages({message->clone()});
        anew->messages.removeAt(0, 5);
        chat::ChatModule::getInstance().model()->addChats({anew});
        QCoreApplication::processEvents();
        QCOMPARE(top(), read);
        QCOMPARE(reader.list->visualRect(reader.list->indexAt({0, 0})).top(), offset);

        // The same while a finger drags the list: the row under the finger follows the finger.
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
        QVERIFY(bar->value() < bar->maximum());
        reader.say("Where is it?");
        speak(160, 161);
        QCOMPARE(bar->value(), bar->maximum());
        reader.list->setFocus();
        test::type(reader.list, Qt::Key_Down);
        QCOMPARE(bar->value(), bar->maximum());
        bar->setValue(0);
        reader.choose("General");
        QTRY_COMPARE(bar->value(), bar->maximum());
    }

public slots:
    void open(const QUrl &address) { m_opened << address.toString(QUrl::FullyEncoded); }

private:
    QStringList m_opened;
};

PALVANT_SUITE(ChatViewTest)
#include "ChatViewTest.moc"
