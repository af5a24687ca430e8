/*
 * Runs the shared PingUtil against a small HTTP server on the local host. The server notes the
 * target of each request in m_asked, and the events that PingUtil sends are gathered in m_told, so
 * a test can compare what was asked with what was announced. Both arrive through the event loop,
 * which is why the tests wait with the QTRY macros. The PingUtil instance outlives a single test,
 * so init() connects it anew and cleanup() stops it.
 */
#include "lib/utils/PingUtil.h"
#include "support/Suite.h"

#include <QTcpServer>
#include <QTcpSocket>

using namespace palvant;

class PingUtilTest : public QObject {
    Q_OBJECT

private slots:
    void init() {
        m_server = std::make_unique<QTcpServer>();
        m_server->listen(QHostAddress::LocalHost);
        m_status = "200 OK";
        m_asked.clear();
        m_told.clear();
        connect(m_server.get(), &QTcpServer::newConnection, this, [this] {
            QTcpSocket *socket = m_server->nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] {
                // The second word of a request line is its target: "GET /a?rnd=1 HTTP/1.1" gives
                // "/a?rnd=1".
                m_asked << QString(socket->readAll()).section(' ', 1, 1);
                if (m_stops)
                    PingUtil::instance().stopPing();
                socket->write("HTTP/1.1 " + m_status + "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
                socket->disconnectFromHost();
            });
        });
        // The same test object receives the events in each test. Without this, an event would be
        // noted once for every init() so far.
        disconnect(&PingUtil::instance(), nullptr, this, nullptr);
        connect(&PingUtil::instance(), &PingUtil::pingStatus, this,
                [this](const PingUtilEvent &event) { m_told << event; });
    }
    void cleanup() { PingUtil::instance().stopPing(); }

    void measuresAsOftenAsItIsTold() {
        PingUtil::instance().ping(address(), 3, -1);
        QTRY_COMPARE(m_told.size(), 3);
        QVERIFY(m_asked.first().startsWith("/a?rnd="));
        const PingUtilEvent &last = m_told.last();
        QCOMPARE(last.pingURL, address());
        QCOMPARE(last.pingTime, PingUtil::instance().pingTime());
        QCOMPARE(last.message, QString("got response in %1 ms").arg(last.pingTime));
        // Leaves time for a fourth request, which must not come.
        QTest::qWait(50);
        QCOMPARE(m_asked.size(), 3);
    }

    void aRefusedPingIsNotMeasuredAndPingsGoOn() {
        m_status = "404 Not Found";
        PingUtil::instance().ping(address(), -1, 1);
        // A second request shows that the refused first one did not end the series.
        QTRY_VERIFY(m_asked.size() >= 2);
        QCOMPARE(m_told.size(), 0);
        m_status = "200 OK";
        QTRY_VERIFY(!m_told.isEmpty());
    }

    void pingsEndWhenTheServerIsLost() {
        // Has to be read before close(), since a closed server reports port 0.
        const QString gone = address();
        m_server->close();
        PingUtil::instance().ping(gone, -1, 1);
        QTRY_COMPARE(m_told.size(), 1);
        QCOMPARE(m_told.first().pingTime, -1);
        QVERIFY(!m_told.first().message.isEmpty());
        QTest::qWait(50);
        QCOMPARE(m_told.size(), 1);
    }

    void nothingIsToldAfterAStop() {
        m_stops = true;
        PingUtil::instance().ping(address());
        QTRY_COMPARE(m_asked.size(), 1);
        QTest::qWait(50);
        QCOMPARE(m_told.size(), 0);
    }

private:
    QString address() const { return QString("http://127.0.0.1:%1/a").arg(m_server->serverPort()); }

    std::unique_ptr<QTcpServer> m_server;
    QByteArray m_status;
    bool m_stops = false; // whether the test stops the pings when a request arrives
    QStringList m_asked;
    QList<PingUtilEvent> m_told;
};

PALVANT_SUITE(PingUtilTest)
#include "PingUtilTest.moc"
