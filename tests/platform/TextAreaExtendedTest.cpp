#include "platform/widgets/TextAreaExtended.h"
#include "support/Input.h"
#include "support/Suite.h"

using namespace palvant;

class TextAreaExtendedTest : public QObject {
    Q_OBJECT

private slots:
    void growsWithItsLinesAndShowsThemAll() {
        QWidget window;
        auto *layout = new QVBoxLayout(&window);
        auto *area = new TextAreaExtended(3, &window);
        layout->addStretch();
        layout->addWidget(area);
        window.resize(400, 300);
        window.show();
        const int oneLine = area->height();

        QTest::keyClicks(area, "first");
        QTest::keyClick(area, Qt::Key_Return);
        QTRY_COMPARE(area->height(), oneLine + area->fontMetrics().lineSpacing());
        QCOMPARE(area->cursorForPosition({1, 1}).blockNumber(), 0);

        QTest::keyClicks(area, QString("wide enough for the third line ").repeated(2));
        QTRY_COMPARE(area->height(), oneLine + 2 * area->fontMetrics().lineSpacing());
        QCOMPARE(area->cursorForPosition({1, 1}).blockNumber(), 0);
        QCOMPARE(area->verticalScrollBar()->maximum(), 0);

        for (int i = 0; i < 5; ++i)
            QTest::keyClick(area, Qt::Key_Return);
        QTRY_COMPARE(area->height(), oneLine + 2 * area->fontMetrics().lineSpacing());
        QVERIFY(area->rect().contains(area->cursorRect().center()));
        area->insertPlainText("\n");
        QVERIFY(area->viewport()->rect().contains(area->cursorRect().center()));
    }

    void anEmptyClipboardMayBePasted() {
        TextAreaExtended area;
        QGuiApplication::clipboard()->setMimeData(new QMimeData);
        area.paste();
        QVERIFY(area.toPlainText().isEmpty());
    }

    void anotherPromptIsPaintedAtOnce() {
        struct Painted final : QObject {
            bool eventFilter(QObject *, QEvent *event) override {
                if (event->type() == QEvent::Paint)
                    places += static_cast<QPaintEvent *>(event)->rect();
                return false;
            }
            QList<QRect> places;
        } painted;
        TextAreaExtended area;
        area.setPrompt("To everyone:");
        test::show(area);
        QCoreApplication::processEvents();
        area.viewport()->installEventFilter(&painted);
        area.setPrompt("To Bob:");
        QTRY_VERIFY(painted.places.contains(area.viewport()->rect()));
    }

    void growsAsFarAsItMay() {
        TextAreaExtended area;
        const int one = area.sizeHint().height(), line = area.fontMetrics().lineSpacing();
        area.resize(400, 100);
        area.show();
        area.setPlainText(QString("line\n").repeated(11));
        QCOMPARE(area.sizeHint().height(), one + 11 * line);
        area.setAutoResize(false);
        QCOMPARE(area.sizeHint().height(), one + 7 * line);
    }
};

PALVANT_SUITE(TextAreaExtendedTest)
#include "TextAreaExtendedTest.moc"
