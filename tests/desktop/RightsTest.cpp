#include "Meeting.h"
#include "desktop/permissions/PermissionManagementView.h"
#include "desktop/permissions/UserPermissionsDialog.h"
#include "desktop/permissions/UsersRoleView.h"
#include "desktop/userslist/CheckPresenceView.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/UsersListModule.h"
#include "room/Wire.h"
#include "support/Suite.h"

#include <QCheckBox>

using namespace palvant;

namespace {

struct Meeting : test::Meeting {
    Meeting()
        : test::Meeting(
              room::Permissions::HOST,
              {{.id = "ann", .name = "Ann"}, {.id = "bea", .name = "Bea"}, {.id = "cem", .name = "Cem"}}) {}

    template<class Dialog>
    Dialog *wait() {
        const auto find = [this] { return program.window().findChild<Dialog *>(); };
        return test::waitFor([&] { return find() && find()->isOpen(); }) ? find() : nullptr;
    }
    // The changes that the server got from hosts: "setUserRole ann,3" ...
    QStringList changes() {
        PVAPI::logOnServer("done");
        room.waitFor("controlPanel.logOnServer");
        QStringList all;
        for (const room::Command &command : room.journal()) {
            if (!command.name.startsWith("permissions.set"))
                continue;
            QStringList texts;
            for (const QVariant &argument : command.arguments) {
                if (argument.typeId() == QMetaType::QString)
                    texts << argument.toString();
            }
            all << command.name.section('.', 1) + ' ' + texts.join(',');
        }
        room.forget();
        return all;
    }
};

// Chooses a cell with the space bar.
void press(DataGrid *grid, int row, int column) {
    const QModelIndex index = grid->model()->index(row, column);
    grid->scrollTo(index);
    grid->setCurrentIndex(index);
    QTest::keyClick(grid, Qt::Key_Space);
}

int rowOf(const QAbstractItemModel &model, const QString &text) {
    for (int row = 0; row < model.rowCount(); ++row) {
        if (model.index(row, 0).data().toString() == text)
            return row;
    }
    return -1;
}

} // namespace

class RightsTest final : public QObject {
    Q_OBJECT

private slots:
    // The roles of the participants are sent first, then the rights of the roles. Each change is sent once.
    void mixedEdits() {
        Meeting meeting;
        QVERIFY(meeting.program.waitForRoom());
        PVAPI::showRolesManagement();
        auto *dialog = meeting.wait<desktop::PermissionManagementView>();
        QVERIFY(dialog);
        auto *people = dialog->findChild<desktop::UsersRoleView *>();
        auto *matrix = dialog->findChild<desktop::RoleCustomizationView *>();
        while (QApplication::focusWidget() != people) { // the Tab key reaches the list before the buttons
            test::type(&meeting.program.window(), Qt::Key_Tab);
            QVERIFY(QApplication::focusWidget() != meeting.program.user.find("Apply"));
        }
        constexpr int participant = 4, host = 5, speaker = 6, individual = 7;
        const auto give = [&](const char *name, int role) {
            press(people, rowOf(*people->model(), name), role);
        };
        meeting.room.forget();
        press(matrix, rowOf(*matrix->model(), "Draw"), 1);
        press(matrix, rowOf(*matrix->model(), "Use the pointer"), 1);
        press(matrix, rowOf(*matrix->model(), "Draw"), 2);
        press(matrix, rowOf(*matrix->model(), "Draw"), 2);
        give("Ann", speaker);
        people->sortByColumn(host, Qt::AscendingOrder);
        const int place = rowOf(*people->model(), "Bea");
        give("Bea", host);
        QCoreApplication::processEvents();
        QCOMPARE(rowOf(*people->model(), "Bea"), place);
        give("Bea", participant);
        give("Cem", individual);
        // Another host changes the role of somebody whom this host doesn't change.
        meeting.room.usersList.change("cem", [](room::Person &person) { person.role = "3"; });
        QTRY_COMPARE(ModelsFacade::getUserById("cem")->role(), "3");
        const QPointer<QAbstractItemModel> shown = matrix->model();
        QVERIFY(meeting.program.user.press("Apply"));
        QVERIFY(shown); // a new table would have lost its scroll position
        QCOMPARE(meeting.changes(), QStringList({"setUserRole ann,3", "setRolePermissions 1"}));
        QTRY_COMPARE(ModelsFacade::getUserById("ann")->role(), "3");

        QVERIFY(meeting.program.user.press("Apply"));
        QCOMPARE(meeting.changes(), QStringList());
        give("Ann", participant);
        QVERIFY(meeting.program.user.press("OK"));
        QCOMPARE(meeting.changes(), QStringList("setUserRole ann,1"));
        QTRY_VERIFY(!meeting.program.window().findChild<desktop::PermissionManagementView *>());
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    // What takes the meeting from the host is asked about, and sent last: the server would refuse the rest.
    void hostsHandOverTheMeeting_data() {
        QTest::addColumn<bool>("allHosts");
        QTest::addColumn<QString>("question");
        QTest::addColumn<QString>("button");
        QTest::addColumn<QStringList>("sent");
        QTest::newRow("the own role")
            << false << "Change your own role?"
            << "Change" << QStringList({"setUserRole cem,2", "setRolePermissions 3", "setUserRole guest1,1"});
        QTest::newRow("the role of all hosts")
            << true << "Take the meeting from all hosts?"
            << "Take away"
            << QStringList({"setUserRole cem,2", "setRolePermissions 3", "setRolePermissions 2"});
    }
    void hostsHandOverTheMeeting() {
        QFETCH(bool, allHosts);
        QFETCH(QString, question);
        QFETCH(QString, button);
        Meeting meeting;
        test::User &user = meeting.program.user;
        QVERIFY(meeting.program.waitForRoom());
        PVAPI::showRolesManagement();
        auto *dialog = meeting.wait<desktop::PermissionManagementView>();
        QVERIFY(dialog);
        auto *people = dialog->findChild<desktop::UsersRoleView *>();
        auto *matrix = dialog->findChild<desktop::RoleCustomizationView *>();
        const int manage = rowOf(*matrix->model(), "Manage the meeting");
        if (allHosts)
            press(matrix, manage, 2);
        else
            press(people, rowOf(*people->model(), ModelsFacade::getOwnUserModel()->lineOfText()), 4);
        press(matrix, manage, 3);
        press(people, rowOf(*people->model(), "Cem"), 5);
        meeting.room.forget();
        QVERIFY(user.press("OK"));
        QVERIFY(user.sees(question));
        QVERIFY(user.press("Cancel"));
        QCOMPARE(meeting.changes(), QStringList());
        QVERIFY(user.press("OK"));
        QVERIFY(user.press(button));
        QTEST(meeting.changes(), "sent");
    }

    void rightsOfOne_data() {
        QTest::addColumn<QString>("button");
        QTest::addColumn<bool>("changes");
        QTest::addColumn<QStringList>("sent");
        QTest::newRow("OK") << "OK" << true << QStringList("setUserPermissions ann");
        QTest::newRow("OK without a change") << "OK" << false << QStringList();
        QTest::newRow("Cancel") << "Cancel" << true << QStringList();
    }
    // Enter presses the button that has the focus.
    void rightsOfOne() {
        QFETCH(QString, button);
        QFETCH(bool, changes);
        Meeting meeting;
        QVERIFY(meeting.program.waitForRoom());
        PVAPI::showUserPermissions("ann");
        QVERIFY(meeting.wait<desktop::UserPermissionsDialog>());
        QVERIFY(meeting.program.user.press("Write messages"));
        if (!changes)
            QVERIFY(meeting.program.user.press("Write messages"));
        meeting.room.forget();
        meeting.program.user.find(button)->setFocus();
        test::type(&meeting.program.window(), Qt::Key_Return);
        QTEST(meeting.changes(), "sent");
        QTRY_VERIFY(!meeting.program.window().findChild<desktop::UserPermissionsDialog *>());
    }

    void hostsAreAskedBeforeTheyGiveUpTheMeeting() {
        Meeting meeting;
        test::User &user = meeting.program.user;
        QVERIFY(meeting.program.waitForRoom());
        PVAPI::showUserPermissions(ModelsFacade::getOwnUserId());
        QVERIFY(meeting.wait<desktop::UserPermissionsDialog>());
        QVERIFY(user.press("Manage the meeting"));
        meeting.room.forget();
        QVERIFY(user.press("OK"));
        QVERIFY(user.sees("Give up managing the meeting?"));
        QVERIFY(user.press("Cancel"));
        QVERIFY(user.press("Write messages")); // the dialog is still open
        QCOMPARE(meeting.changes(), QStringList());
        QVERIFY(user.press("OK"));
        QVERIFY(user.press("Give up"));
        QCOMPARE(meeting.changes(), QStringList("setUserPermissions guest1"));
    }

    void aWithdrawnRightClosesTheDialog() {
        Meeting meeting;
        QVERIFY(meeting.program.waitForRoom());
        PVAPI::showUserPermissions("ann");
        QVERIFY(meeting.wait<desktop::UserPermissionsDialog>());
        QVERIFY(meeting.program.user.press("Write messages"));
        meeting.room.forget();
        meeting.room.permissions.grant(ModelsFacade::getOwnUserId(), "roomAdministration", false);
        QTRY_VERIFY(meeting.program.user.sees("You no longer have the right \"Manage the meeting\""));
        QTRY_VERIFY(!meeting.program.window().findChild<desktop::UserPermissionsDialog *>());
        QCOMPARE(meeting.changes(), QStringList());
    }

    // In a full room, half of the participants answer at the same time.
    void presence() {
        constexpr int count = 500;
        Meeting meeting;
        QVERIFY(meeting.program.waitForRoom());
        std::vector<room::Person> people;
        for (int i = 0; i < count; ++i)
            people.push_back({.id = "p" + QString::number(i), .name = "Guest " + QString::number(i)});
        meeting.room.call("usersList", "addUsers", {room::values(people)});
        const userslist::UsersListModel &model = *userslist::UsersListModule::getInstance().model();
        QTRY_COMPARE(model.users.size(), count + 4);
        PVAPI::showCheckPresenceView();
        auto *dialog = meeting.wait<desktop::CheckPresenceView>();
        QVERIFY(dialog);
        QTRY_VERIFY(model.chekingActivity);
        const int before = model.totalReady;
        const std::clock_t start = std::clock(); // it doesn't count while other programs run
        for (int i = 0; i < count; i += 2)
            meeting.room.call("usersList", "updatePresenceCheckUsers",
                              {QVariant(QVariantList{"p" + QString::number(i), true, true})});
        QTRY_COMPARE(model.totalReady(), before + count / 2);
        QCOMPARE_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
        QVERIFY(meeting.program.user.sees(QString("Have answered: %1").arg(before + count / 2)));
        meeting.room.usersList.add({.id = "late", .name = "Late"});
        QTRY_VERIFY(meeting.program.user.sees(QString("In the meeting: %1").arg(count + 5)));
        meeting.room.call("usersList", "clearPresenceCheck"); // another host has closed the check
        QTRY_VERIFY(meeting.program.user.sees("Another host has ended the check"));
        meeting.room.forget();
        test::type(&meeting.program.window(), Qt::Key_Escape);
        QVERIFY(meeting.room.waitFor("usersList.closePresenceCheckWindow"));
        QTRY_VERIFY(!meeting.program.window().findChild<desktop::CheckPresenceView *>());
        QCOMPARE(meeting.room.commands().count("usersList.closePresenceCheckWindow"), 1);
    }
};

PALVANT_SUITE(RightsTest)
#include "RightsTest.moc"
