#include "lib/log/GarbageCollector.h"
#include "lib/log/GlobalExceptionHandler.h"
#include "lib/log/Guard.h"
#include "lib/log/LogTargets.h"
#include "lib/log/Masked.h"
#include "lib/log/Secrets.h"
#include "lib/log/Warnings.h"
#include "lib/log/alog.h"
#include "support/LogLines.h"
#include "support/Suite.h"

#include <sanitizer/allocator_interface.h>

#include <thread>

using namespace palvant;

class LogTest : public QObject {
    Q_OBJECT

private slots:
    void targetsKeepLines() {
        QStringList latest;
        const ArrayCollectionLogTarget latestTarget(latest);
        const LogPanelTarget allTarget;
        const Logger log = LogUtil::getLogger("org.zelvora::Test");
        for (int i = 0; i < 102; ++i)
            log.error("line {0} of {1}", i, 1e6);
        const QStringList all = allTarget.lines();
        QCOMPARE(all.size(), 102);
        QCOMPARE(latest, all.sliced(1));
        const QRegularExpression form("^\\S+ \\S+ \\[ERROR\\] org\\.zelvora\\.Test line 101 of 1000000$");
        QVERIFY2(form.match(all.last()).hasMatch(), qPrintable(all.last()));

        QCOMPARE(allTarget.getLogString("; ", 2), all[100] + "; " + all[101] + "; ");
        QCOMPARE(allTarget.getLogString().count('\n'), 102);

        GarbageCollector::forceGC();
        QVERIFY(allTarget.lines().last().contains("System total memory before GC: "));
    }

    void keepsTheLatestLines() {
        const LogPanelTarget target;
        const Logger log = LogUtil::getLogger("Test");
        const QString end(300, 'x');
        const std::size_t before = __sanitizer_get_current_allocated_bytes();
        for (int i = 1; i <= 20'777; ++i)
            log.info("{0} {1}", i, end);
        QCOMPARE_LT(__sanitizer_get_current_allocated_bytes(), before + 2'000'000);
        QCOMPARE(target.count(), 20'000);
        const auto numbers = [&](qsizetype first, qsizetype count) {
            QStringList found;
            for (const QString &line : target.lines(first, count))
                found += line.section(' ', 4, 4);
            return found;
        };
        QCOMPARE(numbers(0, 2), QStringList({"778", "779"}));
        QCOMPARE(numbers(10'000, 1), QStringList{"10778"});
        QCOMPARE(numbers(19'999, 5), QStringList{"20777"});
        const QStringList all = numbers(0, -1);
        QCOMPARE(all.size(), 20'000);
        for (int i = 0; i < all.size(); ++i)
            QCOMPARE(all[i].toInt(), 778 + i);
    }

    void logsWarningsFromAnyThread() {
        const Warnings warnings;
        const test::LogLines log;
        std::thread([] {
            qWarning("The line is gone");
            qWarning("The line is gone");
        }).join();
        QCOMPARE(log.lines, QStringList());
        QCoreApplication::processEvents();
        QCOMPARE(log.lines, QStringList("The line is gone"));
    }

    void quickNotes() {
        for (int i = 0; i < 75; ++i)
            alog::info("", "note {0}, {0}, {1}", {i});
        const QString line = alog::logs().last()->toString();
        QVERIFY2(
            QRegularExpression("^[0-9.]{10} [0-9:]{8}\\.[0-9]{3} note 0, 0, \\{1\\}$").match(line).hasMatch(),
            qPrintable(line));

        alog::advancedFunction = [](const LogMessage &entry) { throw Error(entry.message); };
        alog::warn("org.zelvora.Test", "newest");
        alog::advancedFunction = {};
        QCOMPARE(alog::logs().size(), 75);
        QVERIFY(alog::logs().first()->toString().endsWith(" org.zelvora.Test newest"));
        QVERIFY(alog::logs().last()->message.startsWith("note 1,"));

        alog::filter({LogMessage::WARNING});
        alog::debug("", "hidden");
        QCOMPARE(alog::logs().size(), 1);
        alog::filter({"all"});
        QCOMPARE(alog::logs().size(), 75);
        QCOMPARE(alog::logs().first()->message, "hidden");
    }

    void uncaughtErrorsReachEveryAction() {
        QStringList reports;
        const LogHandlerAction report(true, [&](const QString &text, const QVariantList &values) {
            reports += filled(text, textsOf(values));
        });
        {
            const GlobalExceptionHandler handler(
                {[](const Error &) { throw Error("in an action"); }, report});
            guarded(u"click", [] { throw Error("broken {0}", "TestError", 7); });
            guarded(u"click", [] { throw 1; });
            // The program goes on after an exception that no handler has caught.
            QPushButton button;
            connect(&button, &QPushButton::clicked, this, [] { throw Error("not caught"); });
            QTest::mouseClick(&button, Qt::LeftButton);
            QVERIFY(!button.isDown());
        }
        guarded(u"click", [] { throw Error("nobody is told"); });
        QCOMPARE(reports, QStringList({"[MOBILE_ERROR] 7.broken {0}: TestError:7. broken {0}... click",
                                       "[MOBILE_ERROR] 0.not caught: Error:0. not caught... "}));
    }

    void secretsAreMasked() {
        const QVariantMap parameters = {{"sessionId", "4711"}, {"eventPassword", "4711"},
                                        {"userCode", "4711"},  {"reqPass", "true"},
                                        {"roomName", "room"},  {"userId", "17"}};
        const QString listing = masked(parameters);
        QVERIFY2(!listing.contains("4711"), qPrintable(listing));
        QVERIFY2(listing.contains("reqPass: true; ") && listing.contains("roomName: room; "),
                 qPrintable(listing));
    }

    void secretsStayOutOfLongerTexts() {
        Secrets::add("s17");
        Secrets::add("s17-and-more");
        Secrets::add("pass");
        const LogPanelTarget target;
        LogUtil::getLogger("Test").info("{0} {1}", "passage?sid=s17&code=s17-and-more", QVariantList{"pass"});
        const QStringList lines = target.lines();
        QVERIFY2(lines.value(0).endsWith("Test passage?sid=***&code=*** ***"), qPrintable(lines.value(0)));

        const QVariantList message{"7", "Nobody else is to read this"};
        const QVariantList call{secret(message), QVariant(QVariantList{"mail", secret("eve@example.org")})};
        QCOMPARE(Secrets::shown(call), QVariant(QVariantList{"2 values", QVariantList{"mail", "***"}}));
        QCOMPARE(Secrets::revealed(call),
                 QVariant(QVariantList{QVariant(message), QVariantList{"mail", "eve@example.org"}}));
    }
};

PALVANT_SUITE(LogTest)
#include "LogTest.moc"
