#include "Meeting.h"
#include "desktop/userslist/UsersGrid.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "room/Wire.h"
#include "support/Suite.h"
#include "support/Texts.h"

#include <QToolTip>

using namespace palvant;
using desktop::UsersGrid;

namespace {

struct Meeting : test::Meeting {
    explicit Meeting(const QString &role = room::Permissions::HOST)
        : test::Meeting(role,
                        {{.id = "anna", .name = "Anna", .audio = "on"}, {.id = "boris", .name = "Boris"}}) {}

    bool enter() {
        return program.waitForRoom() && test::waitFor([this] { return grid() && rowOf("me").isValid(); });
    }
    UsersGrid *grid() { return program.window().findChild<UsersGrid *>(); }
    QModelIndex rowOf(const QString &id) {
        const QString userId = id == "me" ? ModelsFacade::getOwnUserId() : id;
        for (int row = 0; row < grid()->users->rowCount(); ++row) {
            if (grid()->users->at(grid()->users->index(row, 0))->id == userId)
                return grid()->users->index(row, 0);
        }
        return {};
    }
    // Presses the button in a row. Returns a null pointer if no menu opens.
    QMenu *openMenu(const QString &id) {
        // Deletes the menu before: if that happened later, the focus would change and close the new menu.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QCoreApplication::processEvents();
        program.window().activateWindow();
        if (!QTest::qWaitForWindowActive(&program.window()))
            return nullptr;
        const QRect cell = grid()->visualRect(rowOf(id));
        if (!cell.isEmpty())
            QTest::mouseClick(grid()->viewport(), Qt::LeftButton, {}, cell.center());
        return menu();
    }
    static QMenu *menu() { return qobject_cast<QMenu *>(QApplication::activePopupWidget()); }
    static void closeMenu() {
        if (QMenu *open = menu())
            open->close();
        QTRY_VERIFY(!menu());
    }
    // The labels of the visible entries. Disabled ones are in brackets, ticked ones have a "*".
    static QStringList entries(const QMenu *menu) {
        QStringList all;
        for (const QAction *entry : menu->actions()) {
            if (entry->isVisible())
                all << (entry->isEnabled() ? entry->text() : '(' + entry->text() + ')') +
                           (entry->isChecked() ? "*" : "");
        }
        return all;
    }
    static QAction *entry(const QMenu *menu, const QString &text) {
        for (QAction *entry : menu->actions()) {
            if (entry->text() == text && entry->isVisible() && entry->isEnabled())
                return entry;
        }
        return nullptr;
    }
};

} // namespace

class UsersWindowTest final : public QObject {
    Q_OBJECT

private slots:
    void cleanup() { Meeting::closeMenu(); }

    void whatAHostCanDo() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QMenu *own = meeting.openMenu("me");
        QVERIFY(own);
        QCOMPARE(Meeting::entries(own).mid(0, 2),
                 QStringList({"About " + ModelsFacade::getOwnUserModel()->name(), "(Private chat)"}));
        Meeting::closeMenu();

        // To turn off a microphone, the host has to confirm. A camera is turned on at once.
        QMenu *menu = meeting.openMenu("anna");
        QVERIFY(menu);
        QTRY_VERIFY(Meeting::entry(menu, "Turn on the camera"));
        Meeting::entry(menu, "Turn on the camera")->trigger();
        QCOMPARE(meeting.room.waitFor("conference.startUserCamera").arguments, QVariantList{"anna"});
        QVERIFY(Meeting::entry(menu, "Turn off the microphone..."));
        Meeting::entry(menu, "Turn off the microphone...")->trigger();
        Meeting::closeMenu();
        QVERIFY(meeting.program.user.sees("Turn off the microphone of Anna?"));
        QVERIFY(meeting.program.user.press("Turn off"));
        QCOMPARE(meeting.room.waitFor("conference.stopUserMicrophone").arguments, QVariantList{"anna"});

        meeting.room.usersList.change("boris", [](room::Person &boris) { boris.audio = "noRights"; });
        QTRY_COMPARE(ModelsFacade::getUserById("boris")->audioStatus(), "noRights");
        Meeting::entry(meeting.openMenu("boris"), "Turn on the microphone")->trigger();
        QCOMPARE(meeting.room.waitFor("conference.startUserMicrophone").arguments, QVariantList{"boris"});
    }

    void aHostCanRemoveOthers() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const QString remove = "Remove from the meeting...";
        QVERIFY(!Meeting::entry(meeting.openMenu("me"), remove));
        Meeting::closeMenu();
        Meeting::entry(meeting.openMenu("anna"), remove)->trigger();
        Meeting::closeMenu();
        QVERIFY(meeting.program.user.sees("Remove Anna from the meeting?"));
        QVERIFY(meeting.press("Remove"));
        QCOMPARE(meeting.room.waitFor("usersList.lockUser").arguments, QVariantList{"anna"});
        QTRY_VERIFY(!meeting.rowOf("anna").isValid());

        const QMenu *menu = meeting.openMenu("boris");
        Meeting::entry(menu, remove)->trigger();
        QVERIFY(meeting.program.user.sees("Remove Boris from the meeting?"));
        meeting.room.permissions.grant(ModelsFacade::getOwnUserId(), "usersBlocking", false);
        QTRY_VERIFY(!Meeting::entry(menu, remove));
        QTRY_VERIFY(!meeting.program.user.sees("Remove Boris from the meeting?"));
    }

    void namesHaveRoom() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        UsersGrid *grid = meeting.grid();
        const auto columns = [grid] {
            return QString(grid->isColumnHidden(UsersGrid::EmotionColumn) ? "" : "emotions ") +
                   (grid->isColumnHidden(UsersGrid::HandColumn) ? "" : "hands ");
        };
        const auto widen = [&](int width) {
            grid->setFixedWidth(width);
            QCoreApplication::processEvents();
        };
        widen(600);
        QCOMPARE(columns(), "");
        meeting.room.usersList.change("anna", [](room::Person &anna) { anna.hand = true; });
        QTRY_COMPARE(columns(), "hands ");
        meeting.room.usersList.change("boris", [](room::Person &boris) { boris.emotion = "1"; });
        QTRY_COMPARE(columns(), "emotions hands ");
        widen(260);
        QCOMPARE(columns(), "");
        QVERIFY(grid->columnWidth(UsersGrid::NameColumn) > 100);
    }

    void whoIsOnAirComesFirst() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.grid()->sortByColumn(UsersGrid::StatusColumn, Qt::AscendingOrder);
        QCOMPARE(meeting.rowOf("anna").row(), 0);
        const auto back = qScopeGuard([] { test::installTexts(); });
        QVERIFY(test::installTexts("ru"));
        QTRY_COMPARE(meeting.program.window().findChildren<UsersGrid *>().size(), 1);
        QCOMPARE(meeting.rowOf("anna").row(), 0);
    }

    // A late answer about one participant must not show in the menu of the next one.
    void theStatusIsAskedAnew() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.hold("conference.getUserMicrophoneStatus");
        QVERIFY(meeting.openMenu("boris"));
        QVERIFY(meeting.room.waitFor("conference.getUserMicrophoneStatus").arguments ==
                QVariantList{"boris"});
        Meeting::closeMenu();
        QMenu *menu = meeting.openMenu("anna");
        QVERIFY(menu);
        meeting.room.release("conference.getUserMicrophoneStatus");
        QTRY_VERIFY(Meeting::entry(menu, "Turn on the camera"));
        QVERIFY(Meeting::entry(menu, "Turn off the microphone..."));
    }

    void theMenuClosesWhenItsParticipantLeaves() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QVERIFY(meeting.openMenu("anna"));
        meeting.room.usersList.remove("boris");
        QTRY_VERIFY(!meeting.rowOf("boris").isValid());
        QVERIFY(Meeting::menu());
        meeting.room.usersList.remove("anna");
        QTRY_VERIFY(!Meeting::menu());
    }

    void rolesOfTheMoment() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QMenu *menu = meeting.openMenu("anna");
        QVERIFY(menu);
        QMenu *roles = Meeting::entry(menu, "Role")->menu();
        emit roles->aboutToShow();
        QCOMPARE(Meeting::entries(roles), QStringList({"Participant*", "Host", "Speaker", "(Own rights)"}));
        meeting.room.hold("permissions.setUserRole");
        Meeting::entry(roles, "Participant")->trigger(); // she has this role already, so nothing is sent
        Meeting::entry(roles, "Speaker")->trigger();
        QCOMPARE(meeting.room.waitFor("permissions.setUserRole").arguments, QVariantList({"anna", "3"}));
        QCOMPARE(ModelsFacade::getUserById("anna")->role(), room::Permissions::LISTENER);
        meeting.room.release("permissions.setUserRole");
        QTRY_COMPARE(ModelsFacade::getUserById("anna")->role(), room::Permissions::SPEAKER);
        meeting.room.permissions.grant("anna", "chatWritePerm", false);
        QTRY_COMPARE(ModelsFacade::getUserById("anna")->role(), "");
        emit roles->aboutToShow();
        QCOMPARE(Meeting::entries(roles), QStringList({"Participant", "Host", "Speaker", "(Own rights)*"}));
    }

    void hostsAreAskedBeforeTheyChangeTheirOwnRole() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const auto change = [&meeting](const char *role) {
            QMenu *roles = Meeting::entry(meeting.openMenu("me"), "Role")->menu();
            emit roles->aboutToShow();
            Meeting::entry(roles, role)->trigger();
            Meeting::closeMenu();
        };
        change("Participant");
        QVERIFY(meeting.press("Cancel"));
        change("Speaker");
        QVERIFY(meeting.press("Change"));
        QCOMPARE(meeting.room.waitFor("permissions.setUserRole").arguments, QVariantList({"guest1", "3"}));
    }

    // The menu has only entries that the participant's rights allow. If there are none, no menu opens.
    void rightsDecide() {
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        QMenu *menu = meeting.openMenu("anna");
        QVERIFY(menu);
        QCOMPARE(Meeting::entries(menu), QStringList("Private chat"));
        Meeting::closeMenu();
        meeting.room.permissions.grant(ModelsFacade::getOwnUserId(), "openPrivateChatPerm", false);
        QTRY_VERIFY(meeting.grid()->isColumnHidden(UsersGrid::ButtonColumn));
        meeting.grid()->setCurrentIndex(meeting.rowOf("anna").siblingAtColumn(UsersGrid::NameColumn));
        QTest::keyClick(meeting.grid(), Qt::Key_Return);
        QVERIFY(!Meeting::menu());
    }

    // Markup in the server's answer is shown as plain text.
    void theHint() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.answer("personalData.getHintPersonalData",
                            room::values(std::vector<room::NamedText>{{"Firm", "Anna & <b>Co</b>"}}));
        meeting.room.forget();
        UsersGrid *grid = meeting.grid();
        CommitPass::validateNow(); // puts the window in its place
        const QPoint point =
            grid->visualRect(meeting.rowOf("anna").siblingAtColumn(UsersGrid::NameColumn)).center();
        const auto rest = [&] {
            QHelpEvent event(QEvent::ToolTip, point, grid->viewport()->mapToGlobal(point));
            QApplication::sendEvent(grid->viewport(), &event);
        };
        rest();
        rest();
        QTRY_VERIFY(QToolTip::text().contains("Anna &amp; &lt;b&gt;Co"));
        PVAPI::logOnServer("done");
        meeting.room.waitFor("controlPanel.logOnServer");
        const auto journal = meeting.room.journal();
        QCOMPARE(std::ranges::count(journal, "personalData.getHintPersonalData", &room::Command::name), 1);
        QToolTip::hideText();
    }
};

PALVANT_SUITE(UsersWindowTest)
#include "UsersWindowTest.moc"
