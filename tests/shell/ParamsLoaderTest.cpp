#include "shell/ParamsLoader.h"
#include "room/Portal.h"
#include "shell/LaunchLink.h"
#include "support/Suite.h"

using namespace palvant;
using namespace palvant::shell;
using room::Portal;

class ParamsLoaderTest : public QObject {
    Q_OBJECT

private slots:
    void theLogHoldsNoCode() {
        QCOMPARE(LaunchLink::masked("zelpv://me:pass@host/m/zelpv/123?x=1"),
                 "zelpv://***@host/m/zelpv/***?x=1");
        QCOMPARE(LaunchLink::masked("http://host/zelpv/123"), "http://host/zelpv/***");
        QCOMPARE(LaunchLink::masked("http://host/m"), "http://host/m");
    }

    void repliesAreTold_data() {
        QTest::addColumn<QByteArray>("reply");
        QTest::addColumn<QString>("outcome");
        const QByteArray data = "<initial_data><serverAddress>a</serverAddress></initial_data>";
        QTest::newRow("data") << "<r>" + data + "</r>"
                              << "loaded";
        QTest::newRow("data wins") << "<r><error>notFound</error>" + data + "</r>"
                                   << "loaded";
        QTest::newRow("error") << QByteArray("<r><error>notFound</error></r>") << "refused";
        QTest::newRow("no address") << QByteArray(
                                           "<r><initial_data><roomName>a</roomName></initial_data></r>")
                                    << "failed";
        QTest::newRow("neither") << QByteArray("<r/>") << "failed";
        QTest::newRow("broken off") << "<r>" + data << "failed";
        QTest::newRow("nothing") << QByteArray() << "failed";
        QTest::newRow("far too much") << "<r>" + QByteArray(2 << 20, ' ') + data + "</r>"
                                      << "failed";
        QTest::newRow("far too deep")
            << QByteArray("<a>").repeated(1 << 17) + QByteArray("</a>").repeated(1 << 17) << "failed";
    }
    void repliesAreTold() {
        QFETCH(QByteArray, reply);
        QFETCH(QString, outcome);
        Portal portal;
        portal.next({.body = reply});
        QCOMPARE(ask(portal.address()), outcome);
    }

    void aRedirectionTakesTheFormAlong() {
        Portal first, second;
        second.parameters["serverAddress"] = "rtmp://server/app/";
        for (const int status : {301, 302, 303, 307, 308}) {
            first.next(Portal::Reply::redirect(second.address() + "m", status));
            QCOMPARE(ask(first.address(), second.code), "loaded");
            QCOMPARE(second.requests().back().form, first.requests().back().form);
        }
        for (int i = 0; i < 12; ++i)
            first.next(Portal::Reply::redirect("/again"));
        QCOMPARE(ask(first.address()), "failed");
        QCOMPARE(first.requests().size(), 5u + 11u);
        second.next(Portal::Reply::redirect("file:///etc/passwd"));
        QCOMPARE(ask(second.address()), "failed");
    }

    void failuresAreTold() {
        Portal portal;
        portal.next({.status = 500});
        QCOMPARE(ask(portal.address()), "failed");
        const QString address = std::make_unique<Portal>()->address();
        QCOMPARE(ask(address), "failed");
        QCOMPARE(ask(""), "failed");
    }

    void nothingComesAfterAStop() {
        Portal portal;
        portal.parameters["serverAddress"] = "rtmp://server/app/";
        ParamsLoader loader;
        QSignalSpy loaded(&loader, &ParamsLoader::loaded), failed(&loader, &ParamsLoader::failed);
        portal.hold();
        loader.load(portal.address(), portal.code);
        QTRY_COMPARE(portal.requests().size(), 1u);
        loader.stop();
        portal.release();
        loader.load(portal.address(), portal.code);
        QVERIFY(loaded.wait(test::patience));
        QCOMPARE(loaded.size(), 1);
        QCOMPARE(failed.size(), 0);
    }

private:
    static QString ask(const QString &address, const QString &code = "1") {
        ParamsLoader loader;
        QString outcome;
        connect(&loader, &ParamsLoader::loaded, [&] { outcome = "loaded"; });
        connect(&loader, &ParamsLoader::refused, [&] { outcome = "refused"; });
        connect(&loader, &ParamsLoader::failed, [&] { outcome = "failed"; });
        loader.load(address, code);
        return test::waitFor([&] { return !outcome.isEmpty(); }) ? outcome : "nothing";
    }
};

PALVANT_SUITE(ParamsLoaderTest)
#include "ParamsLoaderTest.moc"
