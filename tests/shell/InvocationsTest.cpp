#include "shell/Invocations.h"
#include "lib/store/Storage.h"
#include "support/Suite.h"

#include <QTemporaryDir>

#include <future>

using namespace palvant;
using shell::Invocations;

class InvocationsTest : public QObject {
    Q_OBJECT

private slots:
    void aSecondStartHandsItsLinkOver() {
        const QTemporaryDir one, other;
        Storage::setDirectory(one.path());
        auto first = std::make_unique<Invocations>();
        QVERIFY(!first->begin({}));
        QSignalSpy invoked(first.get(), &Invocations::invoked);
        for (const QStringList &arguments : {QStringList{"zelpv://portal/m/zelpv/Ж 1"}, QStringList()}) {
            auto second = std::async([&] { return Invocations().begin(arguments); });
            QVERIFY(invoked.wait(test::patience));
            QCOMPARE(second.get(), EXIT_SUCCESS);
            QCOMPARE(invoked.takeFirst().first().toStringList(), arguments);
        }

        Storage::setDirectory(other.path());
        QVERIFY(!Invocations().begin({}));
        Storage::setDirectory(one.path());
        first.reset();
        QVERIFY(!Invocations().begin({}));
        QCOMPARE(invoked.size(), 0);
    }

    // A link opens the client that runs, or the one that was used last.
    void whichOneIsInUse() {
        const QTemporaryDir one, other;
        const QStringList both{one.path(), other.path()};
        const auto use = [](const QTemporaryDir &directory) {
            Storage::setDirectory(directory.path());
            auto program = std::make_unique<Invocations>();
            program->begin({});
            emit qApp->applicationStateChanged(Qt::ApplicationActive);
            QThreadPool::globalInstance()->waitForDone();
            QTest::qWait(10); // so that the files have different times
            return program;
        };
        QCOMPARE(Invocations::directoryInUse(both), one.path());
        auto second = use(other);
        QCOMPARE(Invocations::directoryInUse(both), other.path());
        second.reset();
        QCOMPARE(Invocations::directoryInUse(both), other.path());
        auto first = use(one);
        second = use(other);
        QCOMPARE(Invocations::directoryInUse(both), other.path());
        second.reset();
        QCOMPARE(Invocations::directoryInUse(both), one.path());
        first.reset();
        QCOMPARE(Invocations::directoryInUse(both), other.path());
    }

    // After a power cut, the lock and the socket of the dead program are still there.
    void aDeadProgramIsInNobodysWay_data() {
        QTest::addColumn<QString>("lock");
        QTest::newRow("of this computer") << "999999999\npalvant\n" + QSysInfo::machineHostName() + "\n";
        QTest::newRow("damaged") << "";
        QTest::newRow("of another computer") << "999999999\npalvant\nelsewhere\n";
    }
    void aDeadProgramIsInNobodysWay() {
        QFETCH(QString, lock);
        const QTemporaryDir directory;
        Storage::setDirectory(directory.path());
        // For a program that is just starting, begin() would wait a second, each time.
        const auto beginsAtOnce = [&] {
            Storage::write("running", lock.toUtf8());
            QElapsedTimer time;
            time.start();
            return !Invocations().begin({}) && time.elapsed() < 1000;
        };
        QTRY_VERIFY(beginsAtOnce());
    }

    // The running program gets the link later, and with it the token to come to the front on Wayland.
    void aBusyProgramIsNoticed_data() {
        QTest::addColumn<QByteArray>("variable");
        QTest::newRow("usual") << QByteArray("XDG_ACTIVATION_TOKEN");
        QTest::newRow("from a program with an older GLib") << QByteArray("DESKTOP_STARTUP_ID");
    }
    void aBusyProgramIsNoticed() {
        QFETCH(QByteArray, variable);
        const QTemporaryDir directory;
        Storage::setDirectory(directory.path());
        Invocations first;
        QVERIFY(!first.begin({}));
        qputenv(variable, "click");
        QCOMPARE(Invocations().begin({"link"}), EXIT_FAILURE); // the first one can't answer while this waits
        qunsetenv(variable);
        qunsetenv("XDG_ACTIVATION_TOKEN");
        QSignalSpy invoked(&first, &Invocations::invoked);
        QVERIFY(invoked.wait(test::patience));
        QCOMPARE(invoked.first().first().toStringList(), QStringList("link"));
        QCOMPARE(qgetenv("XDG_ACTIVATION_TOKEN"), "click");
        qunsetenv("XDG_ACTIVATION_TOKEN");
    }

    void aReadOnlyFolderIsNoReasonToRunTwice() {
        Storage::setDirectory("/dev/null/home");
        Invocations first;
        QVERIFY(!first.begin({}));
        QCOMPARE(Invocations().begin({}), EXIT_FAILURE); // the first one can't answer while this waits
    }

    void whoIsLoggedInTwiceHasAProgramOnEachDisplay() {
        const QTemporaryDir directory;
        Storage::setDirectory(directory.path());
        const auto begin = [](const QByteArray &display) {
            qputenv("DISPLAY", display);
            auto program = std::make_unique<Invocations>();
            return std::pair(program->begin({}), std::move(program));
        };
        const QByteArray before = qgetenv("DISPLAY");
        const auto first = begin(":0"), other = begin(":10.0"), again = begin(":0.0");
        before.isNull() ? qunsetenv("DISPLAY") : qputenv("DISPLAY", before);
        QVERIFY(!first.first && !other.first);
        QCOMPARE(again.first, EXIT_FAILURE); // the first one can't answer while this waits
    }

    void whatIsInUseIsLeftAlone() {
        const QTemporaryDir directory;
        Storage::setDirectory(directory.path());
        int runs = 0;
        const auto tidy = [&] { Invocations::whereNobodyRuns(directory.path(), [&] { ++runs; }); };
        {
            Invocations program;
            program.begin({});
            tidy();
            QCOMPARE(runs, 0);
        }
        tidy();
        QCOMPARE(runs, 1);
    }
};

PALVANT_SUITE(InvocationsTest)
#include "InvocationsTest.moc"
