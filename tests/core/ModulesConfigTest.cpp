#include "core/modules/ModulesConfig.h"
#include "core/PVAPI.h"
#include "core/events/SystemEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/GlobalExceptionHandler.h"
#include "lib/log/Guard.h"
#include "support/LogLines.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

QStringList happened;

class RoomModel final : public BasicModel {
public:
    void setParams(const QVariantMap &params) override {
        BasicModel::setParams(params);
        if (param("needed").isEmpty())
            throw Error("No start parameter named needed");
    }
};

class RoomController final : public Controller<RoomModel> {
public:
    RoomController(const QString &name, bool isQuick)
        : Controller(name, "test." + name, std::make_shared<RoomModel>()), m_isQuick(isQuick) {}

    void getData() override {
        happened.append("load " + moduleName());
        if (m_isQuick)
            model()->initializeComplete();
    }
    std::function<void()> later() {
        return inThisRoom([this] { model()->initializeComplete(); });
    }

private:
    const bool m_isQuick;
};

struct Room {
    Room(const QString &names, const QString &quick) {
        for (const QString &name : names.split(' ')) {
            controllers.push_back(new RoomController(name, quick.contains(name)));
            modules.push_back(
                std::make_unique<BasicModule>(std::unique_ptr<BasicController>(controllers.back())));
        }
        QList<BasicModule *> list;
        for (const auto &module : modules)
            list.append(module.get());
        config = std::make_unique<ModulesConfig>(list);
        QObject::connect(config.get(), &ModulesConfig::preloaderUpdate, [](const PreloaderEvent &event) {
            happened.append(QString("%1 of %2").arg(event.currentStep()).arg(event.totalSteps()));
        });
    }

    void complete(const QString &names) {
        for (const QString &name : names.split(' ', Qt::SkipEmptyParts))
            config->getModuleByName(name)->model()->initializeComplete();
    }

    std::vector<RoomController *> controllers;
    std::vector<std::unique_ptr<BasicModule>> modules;
    std::unique_ptr<ModulesConfig> config;
};

const QVariantMap params{{"needed", "yes"}};

} // namespace

class ModulesConfigTest final : public QObject {
    Q_OBJECT

private slots:
    void init() {
        happened.clear();
        StaticDispatcher &bus = StaticDispatcher::instance();
        bus.subscribe(SystemEvent::MAIN_VIEW_LOADED, this, &ModulesConfigTest::note);
        bus.subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this, &ModulesConfigTest::note);
        bus.subscribe(SystemEvent::CLEAR_ALL_MODULES, this, &ModulesConfigTest::note);
    }

    void loadsOneModuleAtATime_data() {
        QTest::addColumn<QString>("quick");
        QTest::addColumn<QString>("completions");
        QTest::newRow("at once") << "a b c"
                                 << "";
        QTest::newRow("late") << ""
                              << "a b c";
        QTest::newRow("mixed") << "b"
                               << "a c";
        // A module that completes before its turn has to complete again when its turn comes. One that
        // completes again after all have loaded changes nothing.
        QTest::newRow("out of turn") << ""
                                     << "c b a b c c a";
    }
    void loadsOneModuleAtATime() {
        QFETCH(QString, quick);
        QFETCH(QString, completions);
        Room room("a b c", quick);
        room.config->initModules({}, params);
        room.complete(completions);
        const QStringList expected{"MainViewLoaded", "load a", "1 of 3", "load b",
                                   "2 of 3",         "load c", "3 of 3", "AllModulesInitialized"};
        QCOMPARE(happened, expected);
    }

    void startsOnlyTheNamedModules() {
        Room room("a b c", "a b c");
        QVERIFY(!room.config->getModuleByName("a"));
        room.config->initModules({"c", "a", "unknown"}, params);
        QCOMPARE(happened, QStringList({"MainViewLoaded", "load a", "1 of 2", "load c", "2 of 2",
                                        "AllModulesInitialized"}));
        QVERIFY(!room.config->getModuleByName("b"));
        QVERIFY(!room.modules[1]->isEnabled());
        QCOMPARE(room.config->getModuleByName("main")->getName(), "main");
    }

    void answersForALeftRoomAreIgnored() {
        Room room("a b", "");
        for (int round = 0; round < 5; ++round) {
            happened.clear();
            room.config->initModules({}, params);
            const std::function<void()> later = room.controllers[0]->later();
            room.config->clearData();
            room.complete("a b");
            later();
            QVERIFY(!room.modules[0]->model()->initialized);
            room.config->reloadModules();
            later();
            room.complete("a b");
            QCOMPARE(happened,
                     QStringList({"MainViewLoaded", "load a", "ClearAllModules", "MainViewLoaded", "load a",
                                  "1 of 2", "load b", "2 of 2", "AllModulesInitialized"}));
        }
    }

    void aMissingParameterStartsNothing() {
        Room room("a b", "a b");
        room.config->initModules({}, params);
        happened.clear();
        QVERIFY_EXCEPTION_THROWN(room.config->initModules(), Error);
        QVERIFY(!room.modules[0]->isEnabled() && !room.modules[1]->isEnabled());
        QVERIFY(!room.config->getModuleByName("a"));
        QCOMPARE(happened, QStringList("ClearAllModules"));
    }

    void anErrorWithoutModulesIsLoggedOnce() {
        const GlobalExceptionHandler handler({LogHandlerAction(true, PVAPI::logOnServer)});
        test::LogLines log;
        guarded(u"start", [] { throw Error("too early"); });
        QCOMPARE(log.lines, QStringList("Error: too early in start"));
    }

private:
    void note(const SystemEvent &event) { happened.append(event.type().mid(QString("SystemEvent").size())); }
};

PALVANT_SUITE(ModulesConfigTest)
#include "ModulesConfigTest.moc"
