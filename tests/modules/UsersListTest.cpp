#include "modules/Participant.h"
#include "modules/chat/ChatModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/resources/ResourceModule.h"
#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/Button.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using namespace palvant::userslist;
using room::Person;
using room::Room;
using test::Participant;

namespace {

struct Guest {
    explicit Guest(Room &room) : room(room) { participant.enter(); }

    QString names() const {
        QStringList all;
        for (const UserPointer &user : model.users)
            all.append(user->name);
        return all.join(' ');
    }
    AlertEX *question() const { return participant.boxes().value(0); }

    Room &room;
    Participant participant{room, {ModulesNames::USERSLIST, ModulesNames::PERMISSIONS}};
    UsersListModule &module = participant.modules.usersList;
    UsersListModel &model = *module.model();
};

} // namespace

class UsersListTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }

    void peopleComeChangeAndLeave() {
        Room room;
        for (const char *name : {"Ann", "Bea", "Cid"})
            room.usersList.add({.id = name, .name = name});
        Guest guest(room);
        QTRY_COMPARE(guest.names(), "Guest 1 Ann Bea Cid");
        QTRY_COMPARE(guest.participant.notices.last(), "Room");
        QCOMPARE(ModelsFacade::getOwnUserModel(), guest.model.users.first());

        const UserPointer bea = PVAPI::getUserById("Bea");
        room.usersList.change("Bea", [](Person &person) {
            person.name = "Beatrice";
            person.audio = "on";
        });
        QTRY_COMPARE(guest.names(), "Guest 1 Ann Beatrice Cid");
        QCOMPARE(bea->audioStatus(), UserVO::ON);
        QCOMPARE(guest.model.totalConnections(), 1);
        room.usersList.add({.id = "Dan", .name = "Dan"});
        room.usersList.remove("Bea");
        QTRY_COMPARE(guest.names(), "Guest 1 Ann Cid Dan");

        PVAPI::usersListSetUserParameter("hand", "true");
        PVAPI::usersListSetUserParameter("emotions", UserVO::SAD);
        QTRY_COMPARE(ModelsFacade::getOwnUserModel()->emotions(), UserVO::SAD);
        QCOMPARE(guest.model.totalHands(), 1);
        PVAPI::dropHandsOnServer();
        PVAPI::removeEmotionsOnServer();
        PVAPI::inviteUsers("guest", "ann@example.org");
        PVAPI::usersListBlockUser("Dan");
        QTRY_COMPARE(guest.names(), "Guest 1 Ann Cid");
        QCOMPARE(guest.model.totalHands(), 0);
        QCOMPARE(ModelsFacade::getOwnUserModel()->emotions(), "");
        QCOMPARE(room.complaints(), QStringList());
    }

    void aFaultyRollChangesNothing_data() {
        QTest::addColumn<QVariantList>("roll");
        const QVariantList bea{"bea", "Bea", "1", "on", "off", true, "", "off", ""};
        QVariantList cid = bea;
        cid[5] = "true";
        QTest::newRow("no flag where one belongs") << QVariantList{2} + bea + cid;
        QTest::newRow("broken off") << QVariantList{3} + bea + bea;
        QTest::newRow("no count") << bea;
    }
    void aFaultyRollChangesNothing() {
        QFETCH(QVariantList, roll);
        Room room;
        Guest guest(room);
        QTRY_VERIFY(guest.model.initialized); // before that, the server isn't told of failures
        QCOMPARE(guest.names(), "Guest 1");
        room.call("usersList", "addUsers", {QVariant(roll)});
        QTRY_COMPARE(room.complaints().size(), 1);
        QCOMPARE(guest.names(), "Guest 1");
        QCOMPARE(guest.model.totalHands(), 0);
    }

    void nobodyIsLeftOut() {
        Room room;
        Guest guest(room);
        QTRY_VERIFY(guest.model.initialized);
        const QVariantList nobody{QVariant(), "Nobody", "1", "off", "off", false, "", "off", ""};
        const QVariantList bea{"bea", "Bea", "1", "off", "off", false, "", "off", ""};
        room.call("usersList", "addUsers", {QVariant(QVariantList{2} + nobody + bea)});
        QTRY_COMPARE(guest.names(), "Guest 1 Bea");
    }

    void aListThatComesLateStillCounts() {
        Room room;
        room.hold("usersList.getUsersList");
        Guest guest(room);
        QVERIFY(room.waitFor("usersList.getUsersList"));
        room.usersList.add({.id = "ann", .name = "Ann"});
        QTRY_COMPARE(guest.names(), "Guest 1 Ann");
        QVERIFY(!guest.model.initialized);
        room.usersList.add({.id = "bea", .name = "Bea"});
        room.answer("usersList.getUsersList",
                    QVariantList{1, "bea", "Bea", "1", "on", "off", true, "", "off", ""});
        room.release("usersList.getUsersList");
        QTRY_VERIFY(guest.model.initialized);
        QCOMPARE(guest.names(), "Bea");
    }

    void tellsWhetherTheProgramIsActive() {
        Room room;
        Guest guest(room);
        QVERIFY(room.waitFor("usersList.isOpenPresenceCheckWindow"));
        PVAPI::userslistSetOwnActivityStatus(false);
        PVAPI::showCheckPresenceView();
        QCOMPARE(room.waitFor("usersList.setUserActiveStatus").arguments, QVariantList{false});
        QVERIFY(guest.model.chekingActivity);
        PVAPI::userslistSetOwnActivityStatus(true);
        QCOMPARE(room.waitFor("usersList.setUserActiveStatus").arguments, QVariantList{true});
        QTRY_COMPARE(guest.model.totalActive(), 1);
        PVAPI::usersListClosePresenceCheckWindow();
        QTRY_VERIFY(!guest.model.chekingActivity);
        QCOMPARE(guest.model.totalActive(), 0);

        PVAPI::userslistSetOwnActivityStatus(false);
        PVAPI::dropHandsOnServer();
        QVERIFY(room.waitFor("usersList.dropHands"));
        QCOMPARE(room.commands().count("usersList.setUserActiveStatus"), 2);
    }

    void aRunningCheckIsFoundAtTheStart() {
        Room room;
        room.answer("usersList.isOpenPresenceCheckWindow", true);
        Guest guest(room);
        QCOMPARE(room.waitFor("usersList.setUserActiveStatus").arguments, QVariantList{true});
    }

    void asksOnceWhetherOneIsReady() {
        Room room;
        Guest guest(room);
        QTRY_VERIFY(guest.participant.notices.contains("Room"));
        PVAPI::showCheckPresenceView();
        const auto ask = [&] {
            PVAPI::usersListCheckReadyStatuses();
            PVAPI::usersListCheckReadyStatuses();
            QVERIFY(room.waitFor("usersList.checkReadyStatuses"));
            QVERIFY(room.waitFor("usersList.checkReadyStatuses"));
            bool hasHeard = false; // whether the client has got the questions of both checks
            room.clients().at(0)->call("usersList", "removeEmotions", {},
                                       [&](const QVariant &) { hasHeard = true; });
            QVERIFY(room.waitUntil([&] { return hasHeard; }));
            QTRY_COMPARE(guest.participant.boxes().size(), 1);
        };
        ask();
        QCOMPARE(guest.question()->title(), "Are you here?");
        QCOMPARE(guest.question()->okButton->text(), "I am here");
        QTRY_VERIFY(test::isReached(guest.question()->okButton));
        test::tap(guest.question()->okButton);
        QTRY_COMPARE(guest.model.totalReady(), 1);
        QVERIFY(!guest.question());

        ask();
        PVAPI::usersListClosePresenceCheckWindow();
        QTRY_VERIFY(!guest.question());
        QVERIFY(!guest.model.chekingActivity);
        QCOMPARE(room.commands().count("usersList.confirmReadyStatus"), 1);
        QCOMPARE(room.complaints(), QStringList());
    }
};

PALVANT_SUITE(UsersListTest)
#include "UsersListTest.moc"
