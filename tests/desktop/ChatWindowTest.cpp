#include "Meeting.h"
#include "desktop/chat/ChatArea.h"
#include "desktop/chat/ChatMenu.h"
#include "desktop/chat/ChatView.h"
#include "desktop/chat/MessageMenu.h"
#include "desktop/chat/SmileyButton.h"
#include "desktop/chat/WhomDropDownList.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/model/ChatSettings.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/record/RecordModule.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/desktop/TabBarExtended.h"
#include "support/Suite.h"

#include <QCheckBox>

using namespace palvant;
using desktop::ChatArea;
using room::Conversation;
using room::Room;

namespace {

struct Meeting : test::Meeting {
    explicit Meeting(const QString &role = room::Permissions::HOST)
        : test::Meeting(role, {{.id = "anna", .name = "Anna"}, {.id = "boris", .name = "Boris"}}) {}

    bool enter() {
        return program.waitForRoom() && test::waitFor([this] { return tabs() != ""; });
    }

    template<class Part>
    Part *find() {
        return program.window().findChild<Part *>();
    }
    TabBarExtended *bar() {
        auto *view = find<desktop::ChatView>();
        return view ? view->findChild<TabBarExtended *>() : nullptr;
    }
    // The names of all tabs: the selected tab in brackets, a tab with a mark after a star.
    QString tabs() {
        const auto *bar = this->bar();
        QStringList all;
        for (int i = 0; bar && i < bar->count(); ++i) {
            const QString label = (bar->tab(i)->newMessage() ? "*" : "") + bar->tab(i)->text();
            all << (i == bar->selectedIndex() ? '[' + label + ']' : label);
        }
        return all.join(' ');
    }
    ChatArea *area() {
        for (ChatArea *area : program.window().findChildren<ChatArea *>()) {
            if (area->isVisible())
                return area;
        }
        return nullptr;
    }
    QString messages() {
        QStringList all;
        for (int i = 0; area() && i < area()->model()->rowCount(); ++i)
            all << area()->model()->index(i, 0).data().toString().section(": ", 1);
        return all.join(' ');
    }
    QString whom() { return find<desktop::WhomDropDownList>()->currentText(); }
    void choose(const QString &name) {
        auto *list = find<desktop::WhomDropDownList>();
        list->showPopup();
        const int index = list->findText(name);
        list->hidePopup();
        list->setCurrentIndex(index);
        emit list->activated(index);
    }
    void type(const QString &text) {
        input()->setFocus();
        input()->insertPlainText(text);
    }
    void enterKey(Qt::KeyboardModifiers modifiers = {}) {
        test::type(&program.window(), Qt::Key_Return, modifiers);
    }
    // Chooses an entry in the menu of the first message.
    bool chooseInMenu(const QString &label) {
        const QPoint point = area()->visualRect(area()->model()->index(0, 0)).center();
        QContextMenuEvent event(QContextMenuEvent::Mouse, point, area()->viewport()->mapToGlobal(point));
        QApplication::sendEvent(area()->viewport(), &event);
        const std::unique_ptr<desktop::MessageMenu> menu(find<desktop::MessageMenu>());
        const QList<QAction *> entries = menu ? menu->actions() : QList<QAction *>();
        const auto entry = std::ranges::find(entries, label, &QAction::text);
        if (entry != entries.end())
            (*entry)->trigger();
        return entry != entries.end();
    }
    // Chooses an entry in the settings menu. The path has the texts of the submenus, and at its end that of
    // the entry.
    bool chooseInSettings(const QStringList &path) {
        QMenu *menu = find<desktop::ChatMenu>();
        for (const QString &label : path) {
            emit menu->aboutToShow();
            const QList<QAction *> entries = menu->actions();
            const auto entry = std::ranges::find(entries, label, &QAction::text);
            if (entry == entries.end())
                return false;
            menu = (*entry)->menu();
            if (!menu)
                (*entry)->trigger();
        }
        return true;
    }
    void press(int tab) { bar()->tab(tab)->click(); }
    TextAreaExtended *input() { return find<desktop::ChatView>()->findChild<TextAreaExtended *>(); }
    void open(const Conversation &conversation) { room.chat.open(conversation); }
};

} // namespace

class ChatWindowTest final : public QObject {
    Q_OBJECT

private slots:
    void chatsComeAndGo() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QCOMPARE(meeting.tabs(), "[General chat]");
        meeting.open({.type = Conversation::USER, .id = "team", .name = "Team", .viewRoles = {"2"}});
        QTRY_COMPARE(meeting.tabs(), "[General chat] Team");
        meeting.room.chat.whisper("anna", "hello", "guest1");
        QTRY_COMPARE(meeting.tabs(), "[General chat] Team *Anna");

        // The server sends the general chat again. Its tab moves to the end.
        meeting.room.call("chat", "addChat", {room::values(Conversation{.id = room::Chat::EVERYBODY})});
        QTRY_COMPARE(meeting.tabs(), "Team *Anna [General chat]");
        meeting.choose("Anna");
        QTRY_COMPARE(meeting.tabs(), "Team [Anna] General chat");
        QCOMPARE(meeting.messages(), "hello");

        // The tab is closed only in this client. The next message brings the chat back.
        emit meeting.bar()->closeClicked(1);
        QTRY_COMPARE(meeting.tabs(), "[Team] General chat");
        meeting.room.chat.whisper("anna", "again", "guest1");
        QTRY_COMPARE(meeting.tabs(), "[Team] General chat *Anna");
        PVAPI::setUserRole("guest1", room::Permissions::SPEAKER);
        QTRY_COMPARE(meeting.tabs(), "[General chat] *Anna");

        meeting.room.chat.say("anna", "to all");
        QTRY_COMPARE(meeting.messages(), "to all");
        PVAPI::chatClearPublicChats();
        QTRY_COMPARE(meeting.messages(), "");
        QCOMPARE(meeting.tabs(), "[General chat] *Anna");
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    // Who sees a hidden message depends on the participant's role, the mode and the author.
    void hiddenMessages_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<QString>("mode");
        QTest::addColumn<QString>("read");
        QTest::newRow("a moderator who moderates") << room::Permissions::HOST << "moderation"
                                                   << "own other";
        QTest::newRow("a moderator who looks on") << room::Permissions::HOST << "view"
                                                  << "own";
        QTest::newRow("a listener") << room::Permissions::LISTENER << "moderation"
                                    << "own";
    }
    void hiddenMessages() {
        QFETCH(QString, role);
        QFETCH(QString, mode);
        Meeting meeting(role);
        QVERIFY(meeting.enter());
        ModelsFacade::getChatSettings().mode = mode;
        for (const auto &[user, text] : {std::pair("guest1", "own"), {"anna", "other"}}) {
            room::Message message = meeting.room.chat.say(user, text);
            message.hidden = true;
            meeting.room.call("chat", "updateMessages", {room::values(std::vector{message})});
        }
        QTRY_VERIFY(PVAPI::chatGetAllChats().first()->messages.size() == 2 &&
                    PVAPI::chatGetAllChats().first()->messages.last()->hidden);
        QFETCH(QString, read);
        QTRY_COMPARE(meeting.messages(), read);
    }

    // Otherwise nobody at all would see them.
    void moderatorsSeeTheMessagesThatWait() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.chooseInSettings({"Moderation", "Messages wait until a moderator shows them"}));
        QTRY_COMPARE(PVAPI::getChatModeration(), "preModeration");
        meeting.room.chat.say("anna", "May I ask something?");
        QTRY_COMPARE(meeting.messages(), "May I ask something?");
        QVERIFY(PVAPI::chatGetAllChats().first()->messages.last()->hidden);
    }

    void unseenChatsHaveAMark_data() {
        QTest::addColumn<QString>("notifications");
        QTest::addColumn<bool>("isSearched");
        QTest::addColumn<QString>("tabs");
        const QString without = "[General chat] Team", with = "[General chat] *Team";
        QTest::newRow("sound and mark") << "soundAndVisual" << false << with;
        QTest::newRow("mark") << "onlyVisual" << false << with;
        QTest::newRow("sound") << "onlySound" << false << without;
        QTest::newRow("nothing") << "noNotifications" << false << without;
        QTest::newRow("a recording is searched") << "soundAndVisual" << true << without;
    }
    void unseenChatsHaveAMark() {
        QFETCH(QString, notifications);
        QFETCH(bool, isSearched);
        Meeting meeting;
        QVERIFY(meeting.enter());
        ModelsFacade::getChatSettings().notifications = notifications;
        record::RecordModule::getInstance().model()->seeking = isSearched;
        meeting.open({.type = Conversation::USER, .id = "team", .name = "Team", .viewRoles = {"2"}});
        QTRY_COMPARE(meeting.tabs(), "[General chat] Team");
        meeting.room.chat.say("anna", "hello", "team");
        const auto isListed = [&] {
            return std::ranges::any_of(meeting.program.window().findChildren<ChatArea *>(),
                                       [](const ChatArea *area) { return area->model()->rowCount() > 0; });
        };
        QTRY_VERIFY(isListed());
        QTEST(meeting.tabs(), "tabs");
    }

    void aMessageThatComesUnderAPressHasAMark() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        for (int number = 0; number < 30; ++number)
            meeting.room.chat.say("anna", "hello");
        QTRY_VERIFY(meeting.area());
        QTRY_VERIFY(meeting.area()->verticalScrollBar()->maximum() > 0 && meeting.area()->isAtEnd());
        QWindow *window = meeting.program.window().windowHandle();
        const QPoint place = meeting.area()->mapTo(&meeting.program.window(), QPoint(20, 40));
        QTest::mouseMove(window, place);
        QTest::mousePress(window, Qt::LeftButton, {}, place);
        meeting.room.chat.say("anna", "again");
        QTRY_COMPARE(meeting.tabs(), "[*General chat]");
        QTest::mouseRelease(window, Qt::LeftButton, {}, place);
        meeting.area()->scrollToBottom();
        QTRY_COMPARE(meeting.tabs(), "[General chat]");
    }

    // The chat's window can be as narrow as 200 pixels, with its frame.
    void aNarrowChatShowsAllItsButtons() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.find<desktop::ChatView>()->minimumSizeHint().width() <= 196);
    }

    void whatIsSentShowsAtOnce() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        for (int number = 0; number < 30; ++number)
            meeting.room.chat.say("anna", "hello");
        QTRY_VERIFY(meeting.area() && meeting.area()->verticalScrollBar()->maximum() > 0);
        meeting.area()->scrollToTop();
        meeting.type("my answer");
        meeting.enterKey();
        QTRY_VERIFY(meeting.messages().endsWith("my answer"));
        QTRY_VERIFY(meeting.area()->isAtEnd());
    }

    // A message changes only when the server sends the change.
    void aModeratorsMenu() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        room::Message message = meeting.room.chat.say("anna", "hello");
        QTRY_COMPARE(meeting.messages(), "hello");
        message.fontColor = "255";
        meeting.room.call("chat", "updateMessages", {room::values(std::vector{message})});
        QTRY_COMPARE(PVAPI::chatGetAllChats().first()->messages.last()->fontColor, 255u);
        const auto sent = [&meeting](const QString &command) {
            const QVariantList read = meeting.room.waitFor(command).arguments.first().toList();
            meeting.room.forget();
            return QVariantList{read[0], read[1], read[3], read[4]};
        };
        QVERIFY(meeting.chooseInMenu("Usual colours"));
        QCOMPARE(sent("chat.updateMessage"), QVariantList({message.id, false, "hello", "5000268"}));
        const chat::MessagePointer held = PVAPI::chatGetAllChats().first()->messages.last();
        desktop::MessageMenu openMenu(held, nullptr);
        QVERIFY(meeting.chooseInMenu("Hide"));
        QCOMPARE(sent("chat.updateMessage")[1], true);
        QTRY_VERIFY(held->hidden);
        QTRY_COMPARE(meeting.messages(), "");
        for (QAction *entry : openMenu.actions()) { // another moderator has been quicker
            if (entry->text() == "Hide")
                entry->trigger();
        }
        QCOMPARE(sent("chat.updateMessage")[1], true);
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    void aClickOnTheBoxHidesAMessage() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.chat.say("anna", "hello");
        QTRY_COMPARE(meeting.messages(), "hello");
        auto *box = meeting.area()->findChild<QCheckBox *>();
        emit meeting.area()->entered(meeting.area()->model()->index(0, 0)); // the mouse
        QTRY_VERIFY(box->isVisible());
        test::tap(box);
        QTRY_COMPARE(meeting.messages(), "");
    }

    void aChatForRoles() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        test::User &user = meeting.program.user;
        QVERIFY(meeting.chooseInSettings({"Chats for roles", "New chat..."}));
        QVERIFY(user.enter("Name", "R&D"));
        QVERIFY(user.press("Participant")); // in the list of roles that see the chat
        QVERIFY(user.press("Save"));
        QCOMPARE(meeting.room.waitFor("chat.addUserChat").arguments.first().toList(),
                 QVariantList({Conversation::USER, "", 0, "R&D", 3, "2", "3", "-1", 4, "1", "2", "3", "-1"}));
        QTRY_COMPARE(meeting.tabs(), "[General chat] R&D");
        QVERIFY(meeting.chooseInSettings({"Chats for roles", "R&&D", "Delete..."}));
        QTRY_VERIFY(user.sees("R&D"));
        QVERIFY(user.press("Delete"));
        QTRY_COMPARE(meeting.tabs(), "[General chat]");
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    // Only the moderation is a setting of the whole room, so only this one is sent.
    void settings() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const chat::ChatSettings &settings = ModelsFacade::getChatSettings();
        meeting.room.forget();
        QVERIFY(meeting.chooseInSettings({"Time", "Hide"}));
        QVERIFY(meeting.chooseInSettings({"Text size", "20"}));
        QVERIFY(meeting.chooseInSettings({"Hidden messages", "Show them to me"}));
        QVERIFY(!settings.showTime && settings.fontSize == 20 && settings.mode == "moderation");
        QVERIFY(meeting.chooseInSettings({"Moderation", "Messages wait until a moderator shows them"}));
        QCOMPARE(settings.moderation(), "postModeration");
        QTRY_COMPARE(settings.moderation(), "preModeration");
        QCOMPARE(meeting.room.commands(), QStringList("chat.setModeration"));
    }

    // Few computers have these very fonts.
    void anotherFontShows() {
        Meeting meeting;
        meeting.room.chat.say("anna", "Hello");
        QVERIFY(meeting.enter());
        QTRY_COMPARE(meeting.messages(), "Hello");
        const QImage usual = meeting.area()->viewport()->grab().toImage();
        QVERIFY(meeting.chooseInSettings({"Font", "Times New Roman"}));
        QTRY_VERIFY(meeting.area()->viewport()->grab().toImage() != usual);
        QVERIFY(meeting.chooseInSettings({"Font", "Verdana"}));
        QTRY_COMPARE(meeting.area()->viewport()->grab().toImage(), usual);
    }

    // A text goes to the reader whom the window shows.
    void everybodyReadsWhatIsForThem() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        Room &room = meeting.room;
        const auto sent = [&room](const QString &command) {
            const QVariantList arguments = room.waitFor("chat." + command).arguments;
            const QVariantList message = arguments.first().toList();
            room.forget();
            return message[2].toString() + arguments.value(1).toString() + ": " + message[3].toString();
        };
        meeting.open({.type = Conversation::QUESTIONS, .id = "questions"});
        meeting.open({.type = Conversation::PUBLIC, .id = "second"});
        QTRY_COMPARE(meeting.tabs(), "[General chat] Questions General chat");
        room.forget();
        QCOMPARE(meeting.whom(), "To everyone");
        meeting.type(" for all ");
        meeting.enterKey();
        QCOMPARE(sent("chatSay"), "public:  for all ");
        QCOMPARE(meeting.input()->toPlainText(), "");

        meeting.press(1);
        QCOMPARE(meeting.whom(), "Questions");
        QCOMPARE(meeting.input()->placeholderText(), "Questions:");
        meeting.type("why?");
        meeting.enterKey();
        QCOMPARE(sent("chatSay"), "questions: why?");
        meeting.press(2);
        QCOMPARE(meeting.whom(), "To everyone");
        meeting.choose("To everyone");
        QCOMPARE(meeting.tabs(), "[General chat] Questions General chat");

        // When another reader is chosen, the typed text stays in the input. It reaches Anna even while the
        // private chat isn't open yet.
        room.hold("chat.getPrivateChat");
        meeting.type("psst");
        meeting.choose("Anna");
        QCOMPARE(meeting.whom(), "Anna");
        meeting.enterKey();
        QCOMPARE(sent("addPrivateMessage"), "anna: psst");
        meeting.type("half");
        room.release("chat.getPrivateChat");
        QTRY_VERIFY(meeting.tabs().contains("[Anna]"));
        QCOMPARE(meeting.input()->toPlainText(), "half");

        // If the server removes the chat, the typed text is put aside until Anna is chosen again.
        room.call("chat", "removeChat", {PVAPI::chatGetPrivateChatByUserId("anna")->id()});
        QTRY_VERIFY(meeting.tabs().startsWith("[General chat]"));
        QCOMPARE(meeting.whom(), "To everyone");
        QCOMPARE(meeting.input()->toPlainText(), "");
        // The rest of the sentence doesn't go to everybody either.
        QVERIFY(meeting.program.window().focusWidget() != meeting.input());
        meeting.choose("Anna");
        QCOMPARE(meeting.input()->toPlainText(), "half");
        QCOMPARE(room.complaints(), QStringList());
    }

    void whoIsRefusedAPrivateChatWritesToTheOthersAgain() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.fail("chat.getPrivateChat");
        meeting.choose("Boris");
        meeting.type("for Boris alone");
        QTRY_COMPARE(meeting.whom(), "To everyone");
        QCOMPARE(meeting.input()->placeholderText(), "To everyone:");
        QCOMPARE(meeting.input()->toPlainText(), "");

        meeting.room.hold("chat.getPrivateChat");
        meeting.choose("Anna");
        QCOMPARE(meeting.whom(), "Anna");
        meeting.press(0); // the tab that is selected already
        QCOMPARE(meeting.whom(), "To everyone");
    }

    void aPrivateChatShowsAHiddenWindowHereAlone() {
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        auto *window = qobject_cast<ResizableWindow *>(meeting.find<desktop::ChatView>()->parentWidget());
        const auto settings = PVAPI::controlPanelGetViewSettingsByName(Const::CHAT_VIEW);
        settings->hidden = true;
        QTRY_VERIFY(!window->isVisible());
        meeting.room.forget();
        PVAPI::openPrivateChat("anna");
        QTRY_VERIFY(window->isVisible());
        QVERIFY(settings->hidden);
        QTRY_COMPARE(meeting.tabs(), "General chat [Anna]");
        QTRY_VERIFY(meeting.input()->hasFocus());
        QVERIFY(meeting.program.user.press("Hide"));
        QTRY_VERIFY(!window->isVisible());
        QCOMPARE(meeting.room.commands(), QStringList("chat.getPrivateChat"));
    }

    void keysOfTheInput() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.type("one two");
        meeting.input()->moveCursor(QTextCursor::Start);
        meeting.enterKey(Qt::ControlModifier);
        QCOMPARE(meeting.input()->toPlainText(), "one two\n");
        QCOMPARE(meeting.input()->textCursor().position(), 8);
        meeting.enterKey();
        QCOMPARE(meeting.room.waitFor("chat.chatSay").arguments.first().toList()[3], "one two");
        meeting.type("  ");
        meeting.enterKey();
        QCOMPARE(meeting.input()->toPlainText(), "  ");
    }

    // Korean is composed syllable by syllable. When it is asked to end, ibus completes the last one again.
    void theLastSyllableIsSentOnce() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.input()->setFocus();
        test::compose(meeting.input(), "안", "녕");
        QVERIFY(meeting.program.user.press("Send"));
        test::compose(meeting.input(), "녕");
        QTRY_COMPARE(meeting.messages(), "안녕");
        QCOMPARE(meeting.input()->toPlainText(), "");
        QVERIFY(meeting.input()->hasFocus());
    }

    void theEmoticonThatIsPointedAtMoves() {
        const test::Phone computer;
        SmilesPanel panel;
        test::show(panel);
        const auto tiles = panel.findChildren<QAbstractButton *>();
        const auto look = [&] { return tiles[3]->grab().toImage(); };
        tiles[3]->setFocus();
        const QImage first = look();
        QTRY_VERIFY(look() != first);
        tiles[4]->setFocus();
        const QImage still = look();
        QTest::qWait(300);
        QCOMPARE(look(), still);
    }

    void whoMayNotWrite() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.input()->isEnabled());
        meeting.room.permissions.grant("guest1", "chatWritePerm", false);
        QTRY_VERIFY(!meeting.input()->isEnabled());
        meeting.open({.type = Conversation::QUESTIONS, .id = "questions"});
        QTRY_COMPARE(meeting.tabs(), "[General chat] Questions");
        meeting.press(1);
        QVERIFY(meeting.input()->isEnabled());
    }

    // The participant has looked for a profile, and writes in the chat while the server searches.
    void aLateAnswerLetsTheParticipantEndTheLine() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.answer("personalData.getPersonalDataById", QVariant());
        meeting.input()->setFocus();
        PVAPI::showUserInfo("anna");
        QString line;
        const auto type = [&] {
            test::type(&meeting.program.window(), Qt::Key_A);
            line += "a";
        };
        QTRY_VERIFY((type(), meeting.program.user.sees("Error")));
        type();
        meeting.enterKey();
        QTRY_COMPARE(meeting.messages(), line);
        QVERIFY(meeting.program.user.press("OK"));
    }
};

PALVANT_SUITE(ChatWindowTest)
#include "ChatWindowTest.moc"
