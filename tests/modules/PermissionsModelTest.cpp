#include "modules/permissions/PermissionsModel.h"
#include "support/Suite.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::permissions;

namespace {

// "write draw!" means that the right to draw is given, and the right to write is not.
std::vector<PermissionPointer> rights(const QString &names) {
    std::vector<PermissionPointer> all;
    for (const QString &name : names.split(' ', Qt::SkipEmptyParts))
        all.push_back(std::make_shared<PermissionVO>(QString(name).remove('!'), name.endsWith('!')));
    return all;
}

RolePointer role(const QString &id, const QString &caption, const QString &names) {
    auto role = std::make_shared<RoleVO>();
    role->id = id;
    role->caption = caption;
    role->permissions = rights(names);
    return role;
}

} // namespace

class PermissionsModelTest final : public QObject {
    Q_OBJECT

private slots:
    void ownRightsChangeInPlace() {
        PermissionsModel model;
        const PermissionPointer write = model.getOwnPermissionByName(PermissionVO::CHAT_WRITE);
        int changes = 0;
        connect(write.get(), &Record::fieldChanged, this,
                [&](const QString &name) { changes += name == "value"; });
        QSignalSpy complete(&model, &BasicModel::initializeCompleted);
        for (int i = 0; i < 2; ++i)
            model.updateOwnPermissions(rights("chatWritePerm! fly!"));
        QVERIFY(write->value());
        QCOMPARE(changes, 2);
        QCOMPARE(complete.size(), 1);
        QCOMPARE(model.getOwnPermissionByName(PermissionVO::CHAT_WRITE), write);
        QVERIFY(!model.getOwnPermissionByName("fly"));
    }

    void rightsEndWithTheRoom() {
        PermissionsModel model;
        const auto may = [&](const QString &right) { return model.getOwnPermissionByName(right)->value(); };
        model.updateOwnPermissions(rights("shareDrawing! usersBlocking! chatWritePerm!"));
        model.clearModel();
        model.updateOwnPermissions(rights("chatWritePerm!"));
        QVERIFY(!may(PermissionVO::SHARE_DRAWING) && !may(PermissionVO::USERS_BLOCKING));
        // Later lists hold only the rights that change.
        model.updateOwnPermissions(rights("shareDrawing!"));
        QVERIFY(may(PermissionVO::CHAT_WRITE));
    }

    void rolesMerge() {
        PermissionsModel model;
        model.updateRoles({role("1", "Listener", "write! draw"), role("2", "Host", "write! draw!")});
        const RolePointer listener = model.getRoleById("1");
        listener->ico = QByteArray("picture");
        model.updateRoles({role("3", "Speaker", "write"), role("1", "Participant", "draw! point")});
        QCOMPARE(model.getRolesId(), QStringList({"1", "2", "3"}));
        QCOMPARE(model.getRoleById("1"), listener);
        QCOMPARE(listener->caption(), "Participant");
        QVERIFY(!listener->ico().has_value());
        QCOMPARE(listener->permissions.size(), 3u);
        QVERIFY(listener->getPermissionByName("write")->value());
        QVERIFY(listener->getPermissionByName("draw")->value());
        model.clearModel();
        QCOMPARE(model.rolesList.size(), 3);
    }

    void findsTheRoleOfRights_data() {
        QTest::addColumn<QString>("names");
        QTest::addColumn<QString>("expected");
        QTest::newRow("the first that allows the same") << "write! draw"
                                                        << "1";
        QTest::newRow("in any order") << "draw! write!"
                                      << "3";
        QTest::newRow("no role is like that") << "write draw!"
                                              << "";
        QTest::newRow("a right that no role has") << "write! fly!"
                                                  << "";
        QTest::newRow("none at all") << ""
                                     << "1";
    }
    void findsTheRoleOfRights() {
        QFETCH(QString, names);
        PermissionsModel model;
        model.updateRoles(
            {role("1", "", "write! draw"), role("2", "", "write! draw"), role("3", "", "write! draw!")});
        UserPermissionsVO user;
        user.roleId = "9";
        for (const PermissionPointer &right : rights(names))
            user.addPermission(right);
        model.updateUserRole(user);
        QTEST(user.roleId(), "expected");
    }
};

PALVANT_SUITE(PermissionsModelTest)
#include "PermissionsModelTest.moc"
