#include "platform/widgets/RichText.h"
#include "platform/widgets/TouchScroll.h"
#include "support/Input.h"
#include "support/Suite.h"

#include <QDesktopServices>

using namespace palvant;

class RichTextTest : public QObject {
    Q_OBJECT

    QList<QUrl> browsed;

public slots:
    void browse(const QUrl &link) { browsed << link; }

private slots:
    void keepsSimpleMarkupAlone_data() {
        QTest::addColumn<QString>("markup");
        QTest::addColumn<QString>("text");
        QTest::newRow("plain") << "1 < 2 & 3 > 2"
                               << "1 < 2 & 3 > 2";
        QTest::newRow("breaks") << "a<br>b<BR/>c\nd<p align='center'>e</p>"
                                << "a\nb\nc\nd\ne";
        QTest::newRow("escaped") << "&lt;b&gt;Ann&lt;/b&gt; &amp; Bob"
                                 << "<b>Ann</b> & Bob";
        QTest::newRow("picture") << R"(a<img src="file:///usr/share/pixmaps/debian-logo.png">b)"
                                 << "ab";
        QTest::newRow("hidden picture") << R"(a<b title="<img src='x'>">b</b><IMG SRC=x>)"
                                        << "ab";
        QTest::newRow("style sheet") << "<link rel=stylesheet href='file:///x.css'><body background='x.png'>a"
                                     << "a";
        QTest::newRow("broken") << "a<img src='x"
                                << "a<img src='x";
        QTest::newRow("attribute that breaks out") << R"(<a href='x"><img src="y'>a</a>)"
                                                   << "a";
    }
    void keepsSimpleMarkupAlone() {
        QFETCH(QString, markup);
        const RichText text(markup);
        QTEST(text.toPlainText(), "text");
        QVERIFY(!text.toHtml().contains("<img"));
    }

    void opensLinksOfTheWebAlone_data() {
        QTest::addColumn<QString>("link");
        QTest::addColumn<bool>("opens");
        QTest::newRow("https") << "https://example.org/?a=1&amp;b=2" << true;
        QTest::newRow("file") << "file:///etc/passwd" << false;
        QTest::newRow("of the program") << "event:download" << false;
    }
    void opensLinksOfTheWebAlone() {
        QFETCH(QString, link);
        QFETCH(bool, opens);
        browsed.clear();
        for (const char *scheme : {"https", "file", "event"})
            QDesktopServices::setUrlHandler(scheme, this, "browse");
        QWidget window;
        auto *text = new RichText("<a href='" + link + "'>Here it is</a>", &window);
        scrollByTouch(text);
        test::show(window);
        QSignalSpy clicked(text, &QTextBrowser::anchorClicked);
        test::tap(text->viewport(), {10, 8});
        QTRY_COMPARE(clicked.size(), 1);
        const QUrl url(QString(link).replace("&amp;", "&"));
        QCOMPARE(clicked[0][0].toUrl(), url);
        QCOMPARE(browsed, opens ? QList{url} : QList<QUrl>());
        for (const char *scheme : {"https", "file", "event"})
            QDesktopServices::unsetUrlHandler(scheme);
    }

    void theKeyboardFollowsLinks() {
        QWidget window;
        auto *column = new QVBoxLayout(&window);
        auto *without = new RichText("No link here");
        auto *with = new RichText("<a href='event:one'>Link</a>");
        column->addWidget(without);
        column->addWidget(with);
        test::show(window);
        QSignalSpy clicked(with, &QTextBrowser::anchorClicked);
        test::type(&window, Qt::Key_Tab);
        QCOMPARE(QApplication::focusWidget(), with);
        test::type(&window, Qt::Key_Return);
        QCOMPARE(clicked.size(), 1);
    }
};

PALVANT_SUITE(RichTextTest)
#include "RichTextTest.moc"
