#include "shell/Invocations.h"
#include "lib/store/Storage.h"
#include "support/Suite.h"

#include <QTemporaryDir>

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
            QCOMPARE(Invocations().begin(arguments), 0);
            QVERIFY(invoked.wait());
            QCOMPARE(invoked.takeFirst().first().toStringList(), arguments);
        }

        Storage::setDirectory(other.path());
        QVERIFY(!Invocations().begin({}));
        Storage::setDirectory(one.path());
        first.reset();
        QVERIFY(!Invocations().begin({}));
        QCOMPARE(invoked.size(), 0);
    }

    // On Wayland, only the program that the participant has started by a click may come to the front.
    void aSecondStartHandsItsRightToTheFrontOver() {
        const QTemporaryDir directory;
        Storage::setDirectory(directory.path());
        Invocations first;
        QVERIFY(!first.begin({}));
        QSignalSpy invoked(&first, &Invocations::invoked);
        qputenv("XDG_ACTIVATION_TOKEN", "click");
        QCOMPARE(Invocations().begin({}), 0);
        qunsetenv("XDG_ACTIVATION_TOKEN");
        QVERIFY(invoked.wait());
        QCOMPARE(qgetenv("XDG_ACTIVATION_TOKEN"), "click");
        qunsetenv("XDG_ACTIVATION_TOKEN");
    }

    // A link that names no client opens the client that runs, or the one that was used last.
    void whichOneIsInUse() {
        const QTemporaryDir one, other;
        const QStringList both{one.path(), other.path()};
        const auto use = [](const QTemporaryDir &directory) {
            Storage::setDirectory(directory.path());
            auto program = std::make_unique<Invocations>();
            program->begin({});
            emit qApp->applicationStateChanged(Qt::ApplicationActive);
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
    }
    void aDeadProgramIsInNobodysWay() {
        QFETCH(QString, lock);
        const QTemporaryDir directory;
        Storage::setDirectory(directory.path());
        Storage::write("running", lock.toUtf8());
        QVERIFY(!Invocations().begin({}));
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
