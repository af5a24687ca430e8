#include "Meeting.h"
#include "desktop/polls/PollView.h"
#include "desktop/polls/PollsList.h"
#include "lib/texts/Resource.h"
#include "modules/polls/PollsModule.h"
#include "platform/widgets/desktop/DataGrid.h"
#include "support/Suite.h"

using namespace palvant;
using desktop::PollVariantItemRenderer;
using room::ModuleWindow;
using room::Poll;

namespace {

struct Meeting : test::Meeting {
    using test::Meeting::Meeting;

    // Enters the room, and has the server open the window for polls.
    bool enter() {
        if (!program.waitForRoom())
            return false;
        room.call("controlPanel", "createViews",
                  {room::values(std::vector<ModuleWindow>{{.name = "pollWindow", .uid = "poll"}})});
        return test::waitFor([this] { return view(); });
    }
    void open(const Poll &poll) {
        room.polls.add(poll);
        room.call("polls", "openPoll", {poll.id, QVariant(QVariantList{0})});
    }
    desktop::PollView *view() { return program.window().findChild<desktop::PollView *>(); }
    QList<PollVariantItemRenderer *> rows() { return view()->findChildren<PollVariantItemRenderer *>(); }
    // One sign for each row: "x" if it is chosen.
    QString marks() {
        QString all;
        for (const PollVariantItemRenderer *row : rows())
            all += row->isChosen() ? 'x' : '-';
        return all;
    }
};

Poll poll(const QString &type) {
    return {.type = type,
            .id = "lunch",
            .name = "Lunch?",
            .freeAnswer = true,
            .variants = {{"1", "Soup"}, {"2", "Salad"}},
            .started = true};
}

// What a screen reader reads by itself: the notifications, when they appear.
struct News : QObject {
    bool eventFilter(QObject *object, QEvent *event) override {
        const auto *item =
            event->type() == QEvent::Show ? QAccessible::queryAccessibleInterface(object) : nullptr;
        if (item && item->role() == QAccessible::Notification)
            read << item->text(QAccessible::Name);
        return false;
    }
    QStringList read;
};

} // namespace

class PollWindowTest final : public QObject {
    Q_OBJECT

private slots:
    // The participant clicks some variants, and perhaps types an own text. `values` is what is sent then, and
    // `marks` says which rows are chosen when the server has the answer.
    void answers_data() {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QStringList>("clicks"); // the variants that are clicked
        QTest::addColumn<QString>("text");
        QTest::addColumn<QVariantList>("values");
        QTest::addColumn<QString>("marks");
        const QString one = Poll::SINGLE, several = Poll::MULTIPLE;
        QTest::newRow("one") << one << QStringList{"Soup", "Salad"} << "" << QVariantList{1, "2", false}
                             << "-x-";
        QTest::newRow("own words") << one << QStringList{"Soup"} << "1" << QVariantList{1, "1", true}
                                   << "--x";
        QTest::newRow("several") << several << QStringList{"Salad", "Soup"} << ""
                                 << QVariantList{2, "2", false, "1", false} << "xx-";
        QTest::newRow("several and own words")
            << several << QStringList{"Soup"} << "1" << QVariantList{2, "1", false, "1", true} << "x-x";
    }
    void answers() {
        QFETCH(QString, type);
        QFETCH(QStringList, clicks);
        QFETCH(QString, text);
        QFETCH(QVariantList, values);
        QFETCH(QString, marks);
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        meeting.open(poll(type));
        for (const QString &variant : clicks)
            QVERIFY(meeting.program.user.press(variant));
        if (!text.isEmpty())
            QVERIFY(meeting.program.user.enter("The text of your own answer", text));
        meeting.room.hold("polls.processPollAnswer");
        auto *send = qobject_cast<QAbstractButton *>(meeting.program.user.find("Answer"));
        for (int click = 0; click < 2; ++click) // a double click
            send->click();
        const QVariantList answer =
            meeting.room.waitFor("polls.processPollAnswer").arguments.first().toList();
        QCOMPARE(answer.mid(0, 4), QVariantList({"", "lunch", "guest1", answer[3]}));
        QCOMPARE(answer.mid(4, values.size()), values);
        CommitPass::validateNow();
        QVERIFY(!meeting.program.user.find("Answer")->isEnabled());

        meeting.room.release("polls.processPollAnswer");
        QTRY_VERIFY(meeting.program.user.find("Change my answer"));
        QVERIFY(meeting.program.user.find("Change my answer")->isEnabled());
        QCOMPARE(meeting.marks(), marks);
        QCOMPARE(meeting.room.commands().count("polls.processPollAnswer"), 1);
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    void aChangedAnswerCountsOnce() {
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        meeting.open(poll(Poll::SINGLE));
        const polls::AnswersModel &answers = polls::PollsModule::getInstance().model()->activePollAnswers;
        const auto count = [&](const char *variant) { return answers.getAnswerNumberById(variant); };
        QVERIFY(meeting.program.user.press("Soup"));
        QVERIFY(meeting.program.user.press("Answer"));
        QTRY_COMPARE(count("1"), 1);
        QVERIFY(meeting.program.user.press("Salad"));
        QVERIFY(meeting.program.user.press("Change my answer"));
        QTRY_COMPARE(count("2"), 1);
        QCOMPARE(count("1"), 0);
    }

    void isAnsweredByKeyboardAlone() {
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        meeting.open(poll(Poll::SINGLE));
        const auto type = [&](Qt::Key key) { test::type(&meeting.program.window(), key); };
        QTRY_VERIFY(meeting.program.user.find("Soup"));
        meeting.program.user.find("Soup")->setFocus();
        for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Space})
            type(key);
        const QVariantList answer =
            meeting.room.waitFor("polls.processPollAnswer").arguments.value(0).toList();
        QCOMPARE(answer.mid(4, 3), QVariantList({1, "1", false}));
    }

    void aStoppedPollShowsOnlyWhatCounts() {
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        meeting.open(poll(Poll::SINGLE));
        QVERIFY(meeting.program.user.press("Soup"));
        meeting.room.call("polls", "stopPoll", {"lunch"});
        QTRY_COMPARE(meeting.marks(), "---");
        meeting.room.call("polls", "startPoll", {"lunch"});
        QTRY_VERIFY(meeting.program.user.find("Soup")->isEnabled());
        QVERIFY(meeting.program.user.press("Soup"));
        QVERIFY(meeting.program.user.press("Answer"));
        QTRY_VERIFY(meeting.program.user.find("Change my answer"));
        QVERIFY(meeting.program.user.press("Salad"));
        QCOMPARE(meeting.marks(), "-x-");
        meeting.room.call("polls", "stopPoll", {"lunch"});
        QTRY_COMPARE(meeting.marks(), "x--");
    }

    void aRefusedAnswerCanBeSentAgain() {
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        meeting.open(poll(Poll::SINGLE));
        QVERIFY(meeting.program.user.press("Answer"));
        QTRY_VERIFY(meeting.program.user.sees("Please choose an answer first"));
        QVERIFY(meeting.program.user.press("OK"));
        QVERIFY(meeting.program.user.press("Soup"));
        meeting.room.fail("polls.processPollAnswer");
        QVERIFY(meeting.program.user.press("Answer"));
        QVERIFY(meeting.room.waitFor("polls.processPollAnswer").arguments.size() == 1);
        QTRY_VERIFY(meeting.program.user.find("Answer")->isEnabled());
        QCOMPARE(meeting.marks(), "x--");
    }

    void aScreenReaderReadsEachQuestionOnce() {
        Meeting meeting(room::Permissions::LISTENER);
        News news;
        qApp->installEventFilter(&news);
        QVERIFY(meeting.enter());
        QTRY_VERIFY(meeting.program.user.sees("No poll is open"));
        Poll next = poll(Poll::SINGLE);
        meeting.open(next);
        QTRY_VERIFY(meeting.program.user.find("Soup"));
        next.id = next.name = "Dinner?";
        meeting.open(next);
        QTRY_COMPARE(news.read, QStringList({"Poll: Lunch?", "Poll: Dinner?"}));
        meeting.room.call("polls", "closePoll", {next.id});
        QTRY_VERIFY(meeting.program.user.sees("No poll is open"));
        QCOMPARE(news.read.size(), 2);
    }

    // Otherwise the next space in the text would press a button, for example "Camera".
    void nothingElseHearsTheKeysOfSomebodyWhoWrites_data() {
        QTest::addColumn<bool>("isHidden");
        QTest::newRow("a host stops the poll") << false;
        QTest::newRow("a host hides the window") << true;
    }
    void nothingElseHearsTheKeysOfSomebodyWhoWrites() {
        QFETCH(bool, isHidden);
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        meeting.open(poll(Poll::SINGLE));
        QVERIFY(meeting.program.user.enter("The text of your own answer", "Bread"));
        QWidget *const input = QApplication::focusWidget();
        if (isHidden) {
            const ModuleWindow window{.name = "pollWindow", .hidden = true, .uid = "poll"};
            meeting.room.call("controlPanel", "updateViewSettings", {room::values(window)});
        } else {
            meeting.room.call("polls", "stopPoll", {"lunch"});
        }
        QTRY_VERIFY(!input->isVisible() || !input->isEnabled());
        QVERIFY(QApplication::focusWidget());
        QCOMPARE(QApplication::focusWidget()->focusPolicy(), Qt::NoFocus); // so it does nothing with keys
    }

    void onlyTheHostEndsIt_data() {
        QTest::addColumn<QString>("role");
        QTest::addColumn<bool>("ends");
        QTest::newRow("host") << room::Permissions::HOST << true;
        QTest::newRow("listener") << room::Permissions::LISTENER << false;
    }
    void onlyTheHostEndsIt() {
        QFETCH(QString, role);
        QFETCH(bool, ends);
        Meeting meeting(role);
        QVERIFY(meeting.enter());
        meeting.open(poll(Poll::SINGLE));
        QTRY_VERIFY(meeting.view()->poll());
        CommitPass::validateNow();
        QTRY_COMPARE(meeting.program.user.sees("0%"), ends); // the host sees the results
        meeting.room.forget();
        for (ResizableWindow *window : meeting.program.podArea()->resizebleWindows()) {
            if (window->isAncestorOf(meeting.view()))
                window->closeWindow();
        }
        PVAPI::logOnServer("done");
        QVERIFY(meeting.room.waitFor("controlPanel.logOnServer").arguments == QVariantList{"done"});
        QCOMPARE(meeting.room.commands().contains("polls.closePoll"), ends);
    }

    void theListClosesWithTheRightToManageTheMeeting() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.program.user.press("All polls..."));
        QVERIFY(meeting.program.user.find("Open for everyone"));
        meeting.room.permissions.grant("guest1", "roomAdministration", false);
        QTRY_VERIFY(!meeting.program.user.find("Open for everyone"));
    }

    void aHostWritesOne() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        test::User &user = meeting.program.user;
        for (int i = 0; i < 20; ++i)
            meeting.room.polls.add({.id = QString::number(i), .name = "Coffee?"});
        QVERIFY(user.press("All polls..."));
        const auto *list =
            meeting.program.window().findChild<desktop::PollsList *>()->findChild<DataGrid *>();
        QVERIFY(!user.find("Open for everyone")->isEnabled());
        while (QApplication::focusWidget() != list)
            test::type(&meeting.program.window(), Qt::Key_Tab);
        QVERIFY(user.find("Open for everyone")->isEnabled());
        QVERIFY(list->selectionModel()->isSelected(list->currentIndex())); // so it is seen which one opens
        QVERIFY(user.press("New poll..."));
        QVERIFY(user.press("Question"));
        QTest::sendKeyEvent(QTest::Click, meeting.program.window().windowHandle(), Qt::Key_unknown, "Tea?",
                            {});
        for (const char *variant : {"Yes", "Never"}) {
            QVERIFY(user.press("Add an answer"));
            QVERIFY(user.type(variant));
        }
        test::type(&meeting.program.window(), Qt::Key_Return); // adds an answer that stays empty
        test::type(&meeting.program.window(), Qt::Key_Escape); // closes nothing that is written
        QVERIFY(user.press("Keep writing"));
        QVERIFY(user.press("Remove this answer")); // removes the first one
        QVERIFY(user.press("Create"));
        const QVariantList sent = meeting.room.waitFor("polls.createPoll").arguments.first().toList();
        QCOMPARE(sent, QVariantList({Poll::SINGLE, "", "Tea?", false, false, 1, "", "Never", false, false}));
        // The new poll is marked in the list, and in sight, but not open.
        QTRY_COMPARE(list->currentIndex().data(), "Tea?");
        QVERIFY(list->viewport()->rect().contains(list->visualRect(list->currentIndex()).center()));
        QVERIFY(polls::PollsModule::getInstance().model()->activePollId->isEmpty());
        QCOMPARE(meeting.room.complaints(), QStringList());
    }
};

PALVANT_SUITE(PollWindowTest)
#include "PollWindowTest.moc"
