/*
 * Checks how URL takes an address apart and puts it together again, and how tolerant Base64 is
 * when it reads a text. Each row of splits_data() gives the seven parts of an address and the text
 * that toString() must make of them, while putsTogether() builds addresses through the setters.
 */
#include "lib/utils/URL.h"
#include "lib/utils/Base64.h"
#include "support/Suite.h"

using namespace palvant;

class URLTest : public QObject {
    Q_OBJECT

private slots:
    void splits_data() {
        QTest::addColumn<QString>("address");
        // protocol, userInfo, host, port, path, query, fragment
        QTest::addColumn<QStringList>("parts");
        QTest::addColumn<QString>("whole");
        const auto row = [](const char *name, const QString &address, const QStringList &parts,
                            const QString &whole = {}) {
            // Without a text of its own, a row expects the address itself back.
            QTest::newRow(name) << address << parts << (whole.isNull() ? address : whole);
        };
        row("all", "RTMP://me:pw@media:443/app/room?a=1&b=/2#end?",
            {"RTMP", "me:pw", "media", "443", "app/room", "a=1&b=/2", "end?"});
        row("empty", "", {"", "", "", "", "", "", ""});
        row("blanks", "  ", {"", "", "  ", "", "", "", ""});
        row("no protocol", "media/app", {"", "", "media", "", "app", "", ""});
        // An "@" ends the user info only if it stands before the path.
        row("@ in a path and a query", "http://host/a@b?mail=c@d",
            {"http", "", "host", "", "a@b", "mail=c@d", ""});
        // The last "@" in front of the path divides, so a password can contain one.
        row("@ in a password", "http://a@b@host", {"http", "a@b", "host", "", "", "", ""});
        row("blank before an @", "http://a b@host", {"http", "", "a b@host", "", "", "", ""});
        // Letters are no port, and the path behind them is lost too. Only the colon remains.
        row("port of letters", "http://host:x/path", {"http", "", "host", "", "", "", ""}, "http://host:");
        row("number in brackets", "rtmp://[::1]:80/app", {"rtmp", "", "[::1]", "80", "app", "", ""});
        // These nine letters are not taken as a protocol. They become the host, the colon leaves
        // an empty port, and the path begins at the second slash.
        row("long protocol", "verylongs://host", {"", "", "verylongs", "", "/host", "", ""});
        row("line break", "http://host/#a\nb", {"http", "", "host", "", "", "", "a"}, "http://host/#a");
    }
    void splits() {
        QFETCH(QString, address);
        const URL url(address);
        QTEST((QStringList{url.protocol(), url.userInfo(), url.host(), url.port(), url.path(), url.query(),
                           url.fragment()}),
              "parts");
        QTEST(url.toString(), "whole");
    }

    void putsTogether() {
        URL url("media:80/app");
        // The setter turns the protocol into small letters, while a parsed one keeps its capitals.
        url.setProtocol("RTMPT");
        url.setPort("443");
        QCOMPARE(url.toString(), "rtmpt://media:443/app");
        url.setProtocol("rtmp://");
        url.setUserInfo("me@");
        url.setHost("other");
        url.setPort(":1");
        url.setPath("/room");
        url.setQuery("?a");
        url.setFragment("#b");
        // Delimiters that come with the parts are not doubled, although the parts keep them, as
        // the next check shows.
        QCOMPARE(url.toString(), "rtmp://me@other:1/room?a#b");
        QCOMPARE(url.toInfoString(), "protocol: rtmp://; userInfo: me@; host: other; port: :1; path: /room; "
                                     "query: ?a; fragment: #b");
        url.setProtocol({});
        url.setUserInfo({});
        url.setPort({});
        url.setPath({});
        url.setQuery({});
        url.setFragment({});
        QCOMPARE(url.toString(), "other");
    }

    void base64_data() {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QByteArray>("bytes");
        QTest::newRow("whole") << "YWJj" << QByteArray("abc");
        QTest::newRow("one byte") << "YQ==" << QByteArray("a");
        QTest::newRow("without its end") << "YWI" << QByteArray("ab");
        // Blanks, breaks, a foreign "-" and a lone "=" are skipped, which leaves YWJj.
        QTest::newRow("blanks and breaks") << " Y=W\nJ-j" << QByteArray("abc");
        QTest::newRow("a second text behind") << "YQ==YQ==" << QByteArray("a");
        // The last Y holds only 6 bits, too few for a byte, so it is dropped.
        QTest::newRow("half a group") << "YWJjY" << QByteArray("abc");
        QTest::newRow("empty") << "" << QByteArray("");
    }
    void base64() {
        QFETCH(QString, text);
        QFETCH(QByteArray, bytes);
        QCOMPARE(Base64::decode(text), bytes);
        QCOMPARE(Base64::decode(Base64::encode(bytes)), bytes);
    }
};

PALVANT_SUITE(URLTest)
#include "URLTest.moc"
