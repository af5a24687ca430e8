#include "core/PlayerType.h"
#include "core/connection/NetConnectionManager.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/texts/LocaleEX.h"
#include "modules/Participant.h"
#include "modules/chat/ChatModule.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/resources/ResourceModule.h"
#include "modules/userslist/UsersListModule.h"
#include "support/Suite.h"

using namespace palvant;
using namespace palvant::permissions;
using room::Permissions;
using room::Room;
using test::Participant;

namespace {

struct Guest {
    explicit Guest(Room &room) : participant(room, {ModulesNames::USERSLIST, ModulesNames::PERMISSIONS}) {
        participant.enter();
    }

    bool may(const QString &right) const { return model.getOwnPermissionByName(right)->value; }

    Participant participant;
    userslist::UsersListModule &usersList = participant.modules.usersList;
    PermissionsModule &module = participant.modules.permissions;
    PermissionsModel &model = *module.model();
};

} // namespace

class PermissionsTest final : public QObject {
    Q_OBJECT

private slots:
    void eachKindOfClientAsksForWhatItNeeds_data() {
        QTest::addColumn<PlayerType::Type>("kind");
        QTest::addColumn<QString>("expected");
        const QString all = "getUsersList isOpenPresenceCheckWindow getRoles getOwnPermissions setUserRole";
        QTest::newRow("mobile") << PlayerType::MOBILE << all;
        QTest::newRow("web") << PlayerType::WEB << all;
        QTest::newRow("online replay") << PlayerType::ONLINE_REPLAY << "getUsersList getRoles setUserRole";
        QTest::newRow("offline replay") << PlayerType::OFFLINE_REPLAY << "getUsersList getRoles setUserRole";
        QTest::newRow("server recording") << PlayerType::SERVER_RECORD << "getUsersList getRoles setUserRole";
    }
    void eachKindOfClientAsksForWhatItNeeds() {
        QFETCH(PlayerType::Type, kind);
        Room room;
        Guest guest(room);
        QTRY_VERIFY(guest.participant.notices.contains("Room"));
        room.forget();
        const auto asPhone = qScopeGuard([] { PlayerType::setType(PlayerType::MOBILE); });
        PlayerType::setType(kind);
        guest.usersList.controller()->getData();
        guest.module.controller()->getData();
        QVERIFY(room.waitFor("permissions.getRoles"));
        PVAPI::setUserRole(ModelsFacade::getOwnUserId(), Permissions::HOST);
        QVERIFY(room.waitFor("permissions.setUserRole"));
        QStringList commands;
        for (const QString &command : room.commands())
            commands.append(command.section('.', 1));
        QTEST(commands.join(' '), "expected");

        NetConnectionManager::getInstance().clientCall("usersList", "confirmReadyStatus", {});
        QCOMPARE(guest.participant.boxes().isEmpty(), PlayerType::isReplay());
    }

    void aFaultyListChangesNothing() {
        Room room;
        Guest guest(room);
        QTRY_VERIFY(guest.model.initialized); // before that, the server isn't told of failures
        QVERIFY(guest.may(PermissionVO::CHAT_WRITE));
        room.call("permissions", "updateOwnPermissions",
                  {QVariant(QVariantList{2, PermissionVO::SHARE_DRAWING, true, "", PermissionVO::CHAT_WRITE,
                                         "no", ""})});
        room.call("permissions", "updateRoles",
                  {QVariant(QVariantList{2, "9", "New", QVariant(), 0, "8", "Newer", QVariant(), "none"})});
        QTRY_COMPARE(room.complaints().size(), 2);
        QVERIFY(!guest.may(PermissionVO::SHARE_DRAWING));
        QVERIFY(guest.may(PermissionVO::CHAT_WRITE));
        QVERIFY(!ModelsFacade::getRoleById("9"));
    }

    void rolesFollowTheLanguage() {
        Room room;
        Guest guest(room);
        QTRY_VERIFY(guest.participant.notices.contains("Room"));
        room.forget();
        LocaleEvent(LocaleEvent::CHANGED).dispatch();
        QVERIFY(room.waitFor("permissions.getRoles"));
    }

    void aHostGivesRightsAndRoles() {
        Room room;
        Guest guest(room);
        QTRY_VERIFY(guest.participant.notices.contains("Room"));
        QCOMPARE(PVAPI::getRolesId(),
                 QStringList({Permissions::LISTENER, Permissions::HOST, Permissions::SPEAKER}));
        QVERIFY(!ModelsFacade::getRoleById(Permissions::HOST)->icon().isNull());
        QVERIFY(ModelsFacade::getRoleById(Permissions::LISTENER)->icon().isNull());

        const QString own = ModelsFacade::getOwnUserId();
        PVAPI::setUserRole(own, "");
        PVAPI::setUserRole(own, Permissions::SPEAKER);
        QTRY_VERIFY(guest.may(PermissionVO::SHARE_DRAWING));
        const RolePointer edited = ModelsFacade::getRoleById(Permissions::SPEAKER)->clone();
        edited->getPermissionByName(PermissionVO::SHARE_DRAWING)->value = false;
        PVAPI::setRolePermissions(*edited);
        QTRY_VERIFY(!guest.may(PermissionVO::SHARE_DRAWING));
        PVAPI::setUserPermissions({std::make_shared<PermissionVO>(PermissionVO::SHARE_DRAWING, true)}, own);
        QTRY_VERIFY(guest.may(PermissionVO::SHARE_DRAWING));
        QCOMPARE(room.complaints(), QStringList());
    }
};

PALVANT_SUITE(PermissionsTest)
#include "PermissionsTest.moc"
