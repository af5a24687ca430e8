#include "core/PlayerType.h"
#include "core/NameSpaceFactory.h"
#include "lib/log/Errors.h"
#include "support/Suite.h"

using namespace palvant;
using Host = RuntimeInfo::Host;

class PlayerTypeTest : public QObject {
    Q_OBJECT

private slots:
    void cleanup() { PlayerType::setRuntime({}); }

    void decidesTheKind_data() {
        QTest::addColumn<RuntimeInfo>("runtime");
        QTest::addColumn<QString>("type");
        QTest::addColumn<QString>("system"); // null where nobody may ask
        QTest::addColumn<NameSpace>("nameSpace");
        const auto row = [](const char *name, const RuntimeInfo &runtime, const QString &type,
                            const QString &system, NameSpace nameSpace) {
            QTest::newRow(name) << runtime << type << system << nameSpace;
        };
        const auto page = [](const QString &roomName) {
            return RuntimeInfo{.host = Host::Page, .startParameters = {{"roomName", roomName}}};
        };
        row("unless said otherwise", {}, "mobile", "web", NameSpace::mobile);
        row("iOS", {.system = RuntimeInfo::IOS}, "mobile", "ios", NameSpace::mobile);
        row("Android", {.system = RuntimeInfo::ANDROID}, "mobile", "android", NameSpace::mobile);
        row("page", page("r1"), "web", "web", NameSpace::web);
        row("page without a room", {.host = Host::Page}, "web", "web", NameSpace::web);
        row("page with a recording", page("r$1"), "onlineReplay", {}, NameSpace::online_replay);
        row("desktop", {.system = "Windows 10"}, "offlineReplay", {}, NameSpace::offline_replay);
        row("recorder", {.system = "Windows 10", .applicationName = "record"}, "serverRecord", {},
            NameSpace::server_record);
        row("something else", {.host = Host::Other}, {}, {}, NameSpace::web);
    }

    void decidesTheKind() {
        QFETCH(RuntimeInfo, runtime);
        QFETCH(QString, system);
        PlayerType::setRuntime(runtime);
        QTEST(PlayerType::type(), "type");
        QTEST(NameSpaceFactory::getNameSpace(), "nameSpace");
        if (system.isNull())
            QVERIFY_EXCEPTION_THROWN(PlayerType::OS(), Error);
        else
            QCOMPARE(PlayerType::OS(), system);
    }

    void readsTheVersion() {
        PlayerType::setRuntime({.version = "WIN 11,10,102,55"});
        QCOMPARE(PlayerType::version(), 11.1);
        PlayerType::setRuntime({.version = "WIN 10,3,0,0"});
        QCOMPARE(PlayerType::version(), 10.3);
    }

    void namesTheBrowser_data() {
        QTest::addColumn<QString>("agent");
        QTest::addColumn<QString>("browser");
        QTest::newRow("Chrome") << "Mozilla/5.0 Chrome/45.0 Safari/537.36"
                                << "Chrome 45";
        QTest::newRow("Firefox") << "Mozilla/5.0 Gecko/2010 Firefox/40.1"
                                 << "Firefox 40";
        QTest::newRow("IE") << "Mozilla/5.0 (Windows; Trident/7.0; rv:11.0) like Gecko"
                            << "IE 11";
        QTest::newRow("Opera") << "Mozilla/5.0 Chrome/52.0 Safari/537.36 OPR/39.0"
                               << "Opera 39";
        QTest::newRow("Edge") << "Mozilla/5.0 Chrome/46.0 Safari/537.36 Edge/13.10586"
                              << "Edge 13";
        QTest::newRow("Safari") << "Mozilla/5.0 Version/9.0 Safari/601.1"
                                << "Safari 9";
        QTest::newRow("unknown") << "Lynx"
                                 << "Some 5.0 -?";
        QTest::newRow("unknown with a version") << "Lynx Version/7"
                                                << "Some 7 -?";
        QTest::newRow("silent") << ""
                                << "";
    }

    void namesTheBrowser() {
        QFETCH(QString, agent);
        PlayerType::setRuntime(
            {.host = Host::Page,
             .browser = {{"UserAgent", agent}, {"BrowserAppName", "Some"}, {"BrowserVersion", "5.0"}}});
        QTEST(PlayerType::getBrowser(), "browser");
    }
};

PALVANT_SUITE(PlayerTypeTest)
#include "PlayerTypeTest.moc"
