#include "shell/LogCopy.h"
#include "lib/clock/Clock.h"
#include "support/Input.h"
#include "support/Suite.h"

using namespace palvant;

class LogCopyTest : public QObject {
    Q_OBJECT

private slots:
    void sevenQuickTapsCopyTheLog() {
        SteppedClock clock;
        clock.step(1000);
        QWidget window;
        const QStringList lines{"first", "second"};
        const shell::LogCopy copy(&window, lines);
        test::show(window);
        const auto tap = [&](int times) {
            for (; times > 0; --times) {
                clock.step(499);
                test::tap(&window);
            }
            return QGuiApplication::clipboard()->text();
        };
        QGuiApplication::clipboard()->clear();
        QCOMPARE(tap(6), "");
        clock.step(1);
        QCOMPARE(tap(6), "");
        QCOMPARE(tap(1), "first\nsecond\n");
        QGuiApplication::clipboard()->clear();
        QCOMPARE(tap(5), "");
        QCOMPARE(tap(1), "first\nsecond\n");

        QVERIFY(!window.children().isEmpty());
        clock.step(300);
        QTRY_VERIFY(window.children().isEmpty());
    }
};

PALVANT_SUITE(LogCopyTest)
#include "LogCopyTest.moc"
