#include "modules/share/views/DocumentViewer.h"
#include "lib/clock/Clock.h"
#include "lib/store/Storage.h"
#include "modules/chat/ChatModule.h"
#include "modules/resources/ResourceModule.h"
#include "room/Portal.h"
#include "support/Documents.h"
#include "support/Suite.h"
#include "support/Texts.h"
#include "support/User.h"

using namespace palvant;
using room::Portal;
using share::DocumentViewer;

class DocumentViewerTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { QVERIFY(test::installTexts()); }
    void init() {
        m_portal = std::make_unique<Portal>();
        m_portal->files["/files/a%20b%23.pdf"] = {.body = test::pdf({Qt::red, Qt::green, Qt::blue})};
        m_resources.controller()->files.enterRoom(m_portal->address());
    }

    void showsADocument() {
        DocumentViewer viewer;
        test::show(viewer);
        QSignalSpy complete(&viewer, &DocumentViewer::complete);
        QCOMPARE(viewer.getRatio(), 0.75);
        viewer.gotoPage(7);
        viewer.setSource(address("a b#.pdf"), "1");
        QVERIFY(complete.wait(test::patience));
        QVERIFY(viewer.presentationLoaded());
        QCOMPARE(viewer.pageCount(), 3);
        QCOMPARE(viewer.currentPage(), 2);
        QCOMPARE(viewer.getCurrentPageWidth(), 400.);
        viewer.nextPage();
        QCOMPARE(viewer.currentPage(), 2);
        viewer.gotoPage(-1);
        QCOMPARE(viewer.currentPage(), 0);
        QTRY_COMPARE(viewer.grab().toImage().pixelColor(viewer.width() - 5, 5), QColor(Qt::red));

        // Another view uses the file that was loaded already.
        DocumentViewer other;
        other.setSource(address("a b#.pdf"), "1");
        QTRY_VERIFY(other.presentationLoaded());
        QCOMPARE(m_portal->requests().size(), 1u);
        // But a file at another address is loaded, even if the id is the same.
        m_portal->files["/files/new"] = {.body = test::pdf({Qt::black})};
        other.setSource(address("new"), "1");
        QTRY_COMPARE(other.pageCount(), 1);
        QCOMPARE(viewer.pageCount(), 3);
    }

    // Otherwise the participant would save a white picture of a page that they see.
    void aPageThatCannotBePaintedAgainIsTakenAsItIsShown() {
        DocumentViewer viewer;
        test::show(viewer);
        viewer.setSource(address("a b#.pdf"), "1");
        QTRY_COMPARE(viewer.grab().toImage().pixelColor(viewer.width() - 5, 5), QColor(Qt::red));
        m_resources.controller()->files.drop("1");
        const QImage picture = viewer.picture({400, 300});
        QCOMPARE(picture.size(), QSize(400, 300));
        QCOMPARE(picture.pixelColor(395, 5), QColor(Qt::red));
    }

    void aFaultIsToldAndCanBeTriedAgain_data() {
        QTest::addColumn<int>("status");
        QTest::addColumn<QByteArray>("body");
        QTest::newRow("no such file") << 404 << QByteArray("Not found");
        QTest::newRow("another kind of file") << 200 << QByteArray("<html>Please sign in</html>");
    }
    void aFaultIsToldAndCanBeTriedAgain() {
        QFETCH(int, status);
        QFETCH(QByteArray, body);
        DocumentViewer viewer;
        test::show(viewer);
        test::User user(viewer);
        failOnce({.status = status, .body = body});
        viewer.setSource(address("a b#.pdf"), "1");
        QTRY_VERIFY(user.sees("could not be loaded"));
        QVERIFY(user.press("Load again"));
        QTRY_VERIFY(viewer.presentationLoaded());
        QVERIFY(!user.sees("could not be loaded"));
        QCOMPARE(m_portal->requests().size(), 2u);
    }

    void whatBreaksOffIsAskedForAgain() {
        SteppedClock clock;
        DocumentViewer viewer;
        failOnce(Portal::Reply::hangUp());
        viewer.setSource(address("a b#.pdf"), "1");
        QVERIFY(test::waitFor([&] {
            clock.step(100);
            return viewer.presentationLoaded();
        }));
    }

    // The server always sends only the beginning of the file. After five loads, the viewer gives up.
    void whatStallsIsAskedForAgain() {
        SteppedClock clock;
        QTcpServer server;
        QVERIFY(server.listen(QHostAddress::LocalHost));
        int loads = 0;
        connect(&server, &QTcpServer::newConnection, this, [&] {
            server.nextPendingConnection()->write("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nabc");
            ++loads;
        });
        DocumentViewer viewer;
        QSignalSpy errors(&viewer, &DocumentViewer::loadingError);
        viewer.setSource(QString("http://127.0.0.1:%1/a").arg(server.serverPort()), "1");
        for (int i = 1; i <= 5; ++i) {
            QTRY_COMPARE(loads, i);
            QTest::qWait(100); // the beginning arrives
            QCOMPARE(errors.size(), 0);
            clock.step(10'500);
        }
        QTRY_COMPARE(errors.size(), 1);
        QCOMPARE(loads, 5);
    }

    void aFileComesAfterItsViewIsGone() {
        auto viewer = std::make_unique<DocumentViewer>();
        viewer->setSource(address("a b#.pdf"), "../1");
        viewer.reset();
        const QUrl asked(m_portal->address() + "files/a%20b%23.pdf");
        resources::ResourceFiles &files = m_resources.controller()->files;
        QTRY_VERIFY(!files.find("../1", asked).isNull());
        const QString path = files.find("../1", asked);
        QVERIFY(!path.contains("..") && QFile::exists(path));
        files.enterRoom(m_portal->address());
        QVERIFY(QFile::exists(path));
        files.enterRoom("another");
        QVERIFY(!QFile::exists(path));
    }

    // The home and the folder for temporary files often lie on the same disk.
    void aFullDiskHidesNoDocument() {
        const QString home = Storage::directory();
        Storage::setDirectory("/dev/null/home");
        const auto goBack = qScopeGuard([before = qgetenv("TMPDIR")] {
            before.isNull() ? qunsetenv("TMPDIR") : qputenv("TMPDIR", before);
        });
        qputenv("TMPDIR", "/proc"); // takes no files, not even from root
        DocumentViewer viewer;
        QSignalSpy shown(&viewer, &DocumentViewer::complete);
        viewer.setSource(address("a b#.pdf"), "1");
        QTRY_COMPARE(shown.size(), 1);
        Storage::setDirectory(home);
    }

private:
    QString address(const QString &path) const { return m_portal->address() + "files/" + path; }
    void failOnce(const Portal::Reply &failure) {
        Portal::Reply &reply = m_portal->files["/files/a%20b%23.pdf"];
        connect(m_portal.get(), &Portal::requested, this,
                [&reply, good = std::exchange(reply, failure)] { reply = good; });
    }

    resources::ResourceModule m_resources;
    std::unique_ptr<Portal> m_portal;
};

PALVANT_SUITE(DocumentViewerTest)
#include "DocumentViewerTest.moc"
