#include "modules/userslist/UsersListModel.h"
#include "modules/chat/ChatModule.h"
#include "modules/resources/ResourceModule.h"
#include "support/Suite.h"

#include <QSignalSpy>

using namespace palvant;
using namespace palvant::userslist;

namespace {

// "ann!" has raised her hand, "bea*" broadcasts sound, "cid+" broadcasts sound and a picture.
std::vector<UserPointer> people(const QString &ids) {
    std::vector<UserPointer> all;
    for (QString id : ids.split(' ', Qt::SkipEmptyParts)) {
        auto user = std::make_shared<UserVO>();
        user->hand = id.endsWith('!');
        user->audioStatus = id.endsWith('*') || id.endsWith('+') ? UserVO::ON : UserVO::OFF;
        user->videoStatus = id.endsWith('+') ? UserVO::ON : UserVO::NO_RIGHTS;
        user->id = id.remove(QRegularExpression("\\W$"));
        user->name = "  " + user->id + " ";
        all.push_back(user);
    }
    return all;
}

QString ids(const UsersListModel &model) {
    QStringList all;
    for (const UserPointer &user : model.users)
        all.append(user->id);
    return all.join(' ');
}

} // namespace

class UsersListModelTest final : public QObject {
    Q_OBJECT

private slots:
    void peopleKeepTheirRecordAndPlace() {
        UsersListModel model;
        model.updateUsers(people("ann bea! cid* dan+ dan!"));
        QCOMPARE(ids(model), "ann bea cid dan");
        QCOMPARE(model.totalHands(), 2);
        QCOMPARE(model.totalConnections(), 1);

        const UserPointer bea = model.getUserById("bea");
        QSignalSpy rows(&model.users, &QAbstractItemModel::rowsInserted);
        QSignalSpy resets(&model.users, &QAbstractItemModel::modelReset);
        const auto fresh = people("eve bea+ fay");
        model.removeExcessUsers(fresh);
        model.updateUsers(fresh);
        QCOMPARE(ids(model), "bea eve fay");
        QCOMPARE(model.getUserById("bea"), bea);
        QCOMPARE(bea->videoStatus(), UserVO::ON);
        QCOMPARE(rows.size(), 1);
        QCOMPARE(resets.size(), 0);
        QCOMPARE(model.getUserName("eve"), "eve");
        QCOMPARE(model.getUserName("ann"), "");

        model.deleteUsers({"nobody", "eve"});
        QCOMPARE(ids(model), "bea fay");
        QVERIFY(!model.getUserById("eve"));
        model.clearModel();
        QVERIFY(model.users.isEmpty() && !model.getUserById("bea"));
    }

    void eachChangeIsCountedAtOnce() {
        UsersListModel model;
        model.updateUsers(people("ann! bea! cid"));
        const UserPointer cid = model.getUserById("cid");
        cid->hand = true;
        cid->audioStatus = UserVO::ON;
        QCOMPARE(model.totalHands(), 3);
        QCOMPARE(model.totalConnections(), 1);
        cid->audioStatus = UserVO::NO_RIGHTS;
        QCOMPARE(model.totalConnections(), 0);
        cid->emotions = UserVO::SAD;
        model.dropHands();
        model.removeEmotions();
        QCOMPARE(model.totalHands(), 0);
        QCOMPARE(cid->emotions(), "");
    }

    void answersCountWhileACheckRuns() {
        UsersListModel model;
        model.updateUsers(people("ann bea cid"));
        const auto answer = [&](const QString &id, bool active, bool ready) {
            auto status = std::make_shared<ClientPresenceStatus>();
            status->id = id;
            status->active = active;
            status->ready = ready;
            model.updatePresence({status});
        };
        answer("ann", true, true);
        QVERIFY(model.getUserById("ann")->ready());
        QCOMPARE(model.totalActive(), 0);
        model.chekingActivity = true;
        answer("bea", true, false);
        answer("nobody", true, true);
        QCOMPARE(model.totalActive(), 2);
        QCOMPARE(model.totalReady(), 1);
        model.clearPresence(false);
        QCOMPARE(model.totalActive(), 2);
        QCOMPARE(model.totalReady(), 0);
        model.chekingActivity = false;
        model.clearPresence();
        QCOMPARE(model.totalActive(), 0);
        QVERIFY(!model.getUserById("ann")->active());
    }

private:
    chat::ChatModule m_chat{std::make_shared<chat::ChatModel>()};
    resources::ResourceModule m_resources;
};

PALVANT_SUITE(UsersListModelTest)
#include "UsersListModelTest.moc"
