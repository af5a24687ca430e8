#include "MeasuredApplication.h"
#include "Setting.h"
#include "modules/Modules.h"

#include "core/PVAPI.h"
#include "desktop/permissions/PermissionManagementView.h"
#include "desktop/userslist/CheckPresenceView.h"
#include "desktop/userslist/UsersListView.h"
#include "lib/clock/Clock.h"
#include "lib/log/LogTargets.h"
#include "mobile/userslist/UsersView.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"
#include "platform/widgets/PopUpLayer.h"

#include <QAccessible>

#include <cstdio>

// Five thousand participants arrive in one call of the server. Measures how long it takes until the list is
// painted, how long the event thread is busy at a time, and how much memory a participant takes. Then all
// participants change in one call, half of them leave in one call, each participant changes in a call of
// their own, and three thousand files come.
//
// With the argument "desktop", it measures the desktop client instead of the phone client. There, half of
// five hundred participants also answer a presence check. With the argument "reader", a screen reader is told
// of all changes.

using namespace palvant;
using namespace palvant::userslist;
using benchmark::held;

namespace {

constexpr int people = 5000;
constexpr int files = 3000;
constexpr int checked = 500;
constexpr int rounds = 20;

QVariantList roll(bool isLater) {
    QVariantList values{people};
    for (int i = 0; i < people; ++i) {
        const QString id = QString::number(100000 + i);
        const bool speaks = i % 50 == isLater;
        values << id << QString("Анна Петрова %1").arg(i) << "1" << (speaks ? "on" : "off") << "off"
               << (i % 70 == isLater) << (isLater ? UserVO::AGREE : "") << "noRights"
               << "users/photos/" + id + ".jpg";
    }
    return values;
}

// The files, in no order.
QVariantList shelf() {
    QVariantList values{files};
    for (int i = 0; i < files; ++i) {
        const QString number = QString::number(qint64(i) * 1361 % files);
        values << "file" + number << true << "converted" << (i % 2 == 0) << "Протокол " + number
               << "files/" + number << "files/" + number << 150000 << "document"
               << "100000"
               << "Анна Петрова"
               << "a.doc"
               << "a.pdf";
    }
    return values;
}

// Waits until the list has painted everything that has come.
class Painted final : public QObject {
public:
    explicit Painted(QWidget *view) : m_list(view->findChild<QAbstractItemView *>()) {
        m_list->viewport()->installEventFilter(this);
    }
    void waitFor(const std::function<bool()> &isThere) {
        m_isThere = isThere;
        m_isDone = false;
        while (!m_isDone)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }

protected:
    bool eventFilter(QObject *object, QEvent *event) override {
        if (event->type() == QEvent::Paint && m_isThere())
            QMetaObject::invokeMethod(
                this, [this] { m_isDone = m_isThere(); }, Qt::QueuedConnection);
        return QObject::eventFilter(object, event);
    }

private:
    QAbstractItemView *const m_list;
    std::function<bool()> m_isThere = [] { return false; };
    bool m_isDone = false;
};

} // namespace

int main(int argc, char **argv) {
    benchmark::Setting<benchmark::MeasuredApplication> setting(argc, argv);
    benchmark::MeasuredApplication &program = setting.application;
    const bool isDesktop = program.arguments().contains("desktop");
    setting.setClient(isDesktop ? PlayerType::WEB : PlayerType::MOBILE);
    QStringList lines;
    const ArrayCollectionLogTarget log(lines);

    QThread thread;
    thread.start();
    QObject inThread;
    inThread.moveToThread(&thread);
    rtmp::Server *server = nullptr;
    rtmp::Peer *peer = nullptr;
    const auto onServer = [&](const std::function<void()> &run) {
        QMetaObject::invokeMethod(&inThread, run, Qt::BlockingQueuedConnection);
    };
    onServer([&] {
        server = new rtmp::Server;
        server->listen();
        QObject::connect(server, &rtmp::Server::requested, [&](rtmp::Peer *client) {
            peer = client;
            client->accept();
        });
    });

    Modules modules;
    UsersListModel &model = *modules.usersList.model();
    modules.usersList.init({{"userId", "1"}});
    ModelsFacade::getOwnPermissionByName(permissions::PermissionVO::ROOM_ADMINISTRATION)->value = true;
    // Some participants have written messages. Their names are looked up for these messages, too.
    for (const char *id : {"public", "questions", "a", "b", "c"}) {
        const auto chat = std::make_shared<chat::Chat>();
        chat->id = id;
        std::vector<chat::MessagePointer> messages;
        for (int i = 0; i < 100; ++i) {
            messages.push_back(std::make_shared<chat::MessageVO>());
            messages.back()->userId = QString::number(100000 + 7 * i);
        }
        chat->addMessages(messages);
        modules.chat.model()->addChats({chat});
    }
    rtmp::Connection line;
    line.open(QString("rtmp://127.0.0.1:%1/room").arg(server->port()));
    while (!line.isConnected())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    PVAPI::setNetConnection(&line);

    QWidget window;
    new PopUpLayer(&window);
    QWidget *const view = isDesktop ? static_cast<QWidget *>(new desktop::UsersListView(
                                          std::make_shared<controlpanel::ModuleViewSettingsVO>()))
                                    : new mobile::UsersView;
    view->setParent(&window);
    view->resize(isDesktop ? QSize(400, 700) : QSize(640, 270)); // the room between the bars of a phone
    window.resize(isDesktop ? QSize(1280, 800) : view->size());
    window.show();
    view->show();
    Painted painted(view);
    if (program.arguments().contains("reader"))
        QAccessible::setActive(true);

    const QVariantList first = roll(false), second = roll(true);
    QVariantList leaving;
    for (int i = 0; i < people; i += 2)
        leaving << QString::number(100000 + i);
    const auto measure = [&](const char *what, const char *method, const QVariantList &users, bool isNew,
                             const std::function<bool()> &isThere) {
        double best = 1e9, worst = 0, pause = 0;
        for (int round = 0; round < rounds; ++round) {
            if (isNew || model.users.size() < people)
                model.clearModel();
            if (!isNew)
                model.updateUsers(ParamsReader(first).readArray<UserVO>());
            QCoreApplication::processEvents();
            program.takeLongest();
            double start = 0;
            onServer([&] {
                peer->call("clientCall", {"usersList", method, QVariant(users)});
                start = Clock::now();
            });
            painted.waitFor(isThere);
            const double taken = Clock::now() - start;
            best = std::min(best, taken);
            worst = std::max(worst, taken);
            pause = std::max(pause, program.takeLongest());
        }
        std::printf("%s: painted after %.1f to %.1f ms, busy for %.1f ms at a time\n", what, best, worst,
                    pause);
    };
    const auto areThere = [&](bool isFirstRoll) { // in the first roll, the first participant raises a hand
        return [&model, isFirstRoll] {
            return model.users.size() == people && model.users.first()->hand == isFirstRoll;
        };
    };
    const auto measureChanges = [&] {
        measure("all change at once", "addUsers", second, false, areThere(false));
        measure("half leave at once", "removeUsers", leaving, false,
                [&] { return model.users.size() == people - leaving.size(); });
    };
    const double before = held();
    measure("arrive", "addUsers", first, true, areThere(true));
    std::printf("a participant holds %.2f kB\n", (held() - before) / people / 1000);
    measureChanges();
    const auto returnAll = [&] {
        model.clearModel();
        model.updateUsers(ParamsReader(first).readArray<UserVO>());
    };
    returnAll();

    // Sends the calls, and waits until the client has answered the last one.
    const auto hear = [&](const char *what, const std::function<void()> &calls) {
        QCoreApplication::processEvents();
        program.takeLongest();
        const double start = Clock::now();
        std::atomic<bool> isDone = false;
        onServer([&] {
            calls();
            peer->call("clientCall", {"usersList", "removeEmotions"},
                       [&](const QVariant &) { isDone = true; });
        });
        while (!isDone)
            QCoreApplication::processEvents();
        std::printf("%s: heard after %.0f ms, busy for %.1f ms at a time\n", what, Clock::now() - start,
                    program.takeLongest());
    };
    for (const QVariantList &all : {first, second}) {
        hear("change one by one", [&] {
            const qsizetype values = (all.size() - 1) / people;
            for (int i = 0; i < people; ++i) {
                const QVariantList one = QVariantList(1, 1) + all.mid(1 + i * values, values);
                peer->call("clientCall", {"usersList", "updateUsers", QVariant(one)});
            }
        });
    }
    modules.resources.init({});
    hear("files arrive", [&] { peer->call("clientCall", {"resources", "addResources", QVariant(shelf())}); });
    if (isDesktop) {
        const auto take = [](const char *what, const std::function<void()> &act) {
            const double start = benchmark::busy();
            act();
            QCoreApplication::processEvents();
            std::printf("%s: %.1f ms\n", what, benchmark::busy() - start);
        };
        auto *grid = view->findChild<QTreeView *>();
        take("sorted by name", [&] { grid->sortByColumn(3, Qt::AscendingOrder); });
        measureChanges();
        returnAll();
        QPointer<desktop::PermissionManagementView> roles;
        take("the roles of all open", [&] {
            roles = new desktop::PermissionManagementView({});
            roles->open(&window);
        });
        delete roles;
        model.clearModel();
        model.updateUsers(
            ParamsReader(QVariantList{checked} + first.mid(1, checked * (first.size() - 1) / people))
                .readArray<UserVO>());
        model.chekingActivity = true;
        (new desktop::CheckPresenceView)->open(&window, true);
        QCoreApplication::processEvents();
        hear("half of 500 are ready", [&] {
            for (int i = 0; i < checked; i += 2)
                peer->call("clientCall", {"usersList", "updatePresenceCheckUsers",
                                          QVariant(QVariantList{QString::number(100000 + i), true, true})});
        });
        if (model.totalReady != checked / 2)
            qFatal("%d are ready", model.totalReady());
    }
    PVAPI::setNetConnection(nullptr);
    onServer([&] { delete server; });
    thread.quit();
    thread.wait();
}
