#include "Program.h"
#include "desktop/LogPanel.h"
#include "desktop/PopupGroupExtended.h"
#include "desktop/PopupManager.h"
#include "lib/clock/Clock.h"
#include "lib/log/Errors.h"
#include "lib/log/LogTargets.h"
#include "support/Suite.h"

#include <QPlainTextEdit>
#include <QSpinBox>

using namespace palvant;
using desktop::LogPanel;
using desktop::PopupGroupExtended;
using desktop::PopupManager;
using test::Program;

class DialogsTest : public QObject {
    Q_OBJECT

private slots:
    void comeAndGoOneAfterAnother() {
        room::Room room;
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        SteppedClock clock;
        QStringList steps;
        QPointer<PopupGroupExtended> first;
        PopupManager &manager = PopupManager::getInstance();
        const QSignalSpy empty(&manager, &PopupManager::operationStackIsEmpty);
        const auto open = [&](const QString &title) {
            manager.showView([&, title] {
                steps << title;
                auto *dialog = new PopupGroupExtended(title);
                if (!first)
                    first = dialog;
                return dialog;
            });
        };
        open("a");
        first->closeView();
        open("b");
        manager.showView([]() -> PopUp * { throw Error("broken"); });
        open("c");
        // How many ticks of the session clock pass until the condition holds.
        const auto ticksUntil = [&](const std::function<bool()> &condition) {
            int ticks = 0;
            for (; !condition() && ticks < 30; ++ticks)
                clock.step(1000. / 30);
            return ticks;
        };
        QVERIFY(ticksUntil([&] { return !first->isOpen(); }) > 0);
        QCOMPARE(steps, QStringList{"a"});
        QVERIFY(ticksUntil([&] { return steps.size() > 1; }) >= 3);
        QCOMPARE(steps, QStringList({"a", "b"}));
        QVERIFY(!program.user.sees("This window could not be opened"));
        QVERIFY(ticksUntil([&] { return steps.size() > 2; }) > 0);
        QCOMPARE(steps, QStringList({"a", "b", "c"}));
        QTRY_VERIFY(program.user.sees("This window could not be opened"));
        QCOMPARE(empty.size(), 0);
        QVERIFY(ticksUntil([&] { return !empty.isEmpty(); }) > 0);
    }

    void aCornerResizesThem() {
        struct Dialog : PopupGroupExtended {
            Dialog() { setResizable(); }
        };
        room::Room room;
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        auto *dialog = new Dialog;
        dialog->resize(300, 200);
        dialog->open(&program.window());
        const QRect before = dialog->geometry();
        QWindow *window = program.window().windowHandle();
        const QPoint corner = before.bottomRight() - QPoint(4, 4);
        QTest::mouseMove(window, corner);
        QTest::mousePress(window, Qt::LeftButton, {}, corner);
        QTest::mouseMove(window, corner + QPoint(50, 40));
        QTest::mouseRelease(window, Qt::LeftButton, {}, corner + QPoint(50, 40));
        QCOMPARE(dialog->geometry(), before.adjusted(0, 0, 50, 40));
    }

    void stayInTheWindow() {
        room::Room room;
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        auto *dialog = new PopupGroupExtended("Settings");
        dialog->resize(200, 100);
        dialog->open(&program.window());
        QCOMPARE(dialog->geometry(), QRect(400, 250, 200, 100));
        const auto drag = [&](const QPoint &by) {
            QWindow *window = program.window().windowHandle();
            const QPoint title = dialog->pos() + QPoint(40, 16);
            QTest::mousePress(window, Qt::LeftButton, {}, title);
            QTest::mouseMove(window, title + by);
            QTest::mouseRelease(window, Qt::LeftButton, {}, title + by);
        };
        drag({50, -20});
        QCOMPARE(dialog->pos(), QPoint(450, 230));
        drag({-900, -900});
        QCOMPARE(dialog->pos(), QPoint(0, 0));
        drag({1900, 1900});
        QCOMPARE(dialog->pos(), QPoint(800, 500));
        dialog->resize(300, 100);
        QCOMPARE(dialog->pos(), QPoint(350, 250));
        test::type(&program.window(), Qt::Key_Escape);
        QTRY_VERIFY(!dialog->isOpen());
    }

    void theLogHasPages_data() {
        QTest::addColumn<int>("lines");
        QTest::addColumn<QString>("first");
        QTest::addColumn<QStringList>("pages");
        QTest::newRow("few") << 12 << "1-12" << QStringList{"1-12"};
        QTest::newRow("a new page") << 61 << "22-61" << QStringList{"1-60", "61-61"};
        QTest::newRow("three") << 130 << "91-130" << QStringList{"1-60", "61-121", "122-130"};
    }
    void theLogHasPages() {
        QFETCH(int, lines);
        QFETCH(QStringList, pages);
        room::Room room;
        Program program(room.link());
        QVERIFY(program.waitForRoom());
        LogPanelTarget log;
        const Logger logger = LogUtil::getLogger("org.zelvora.Test");
        for (int i = 1; i <= lines; ++i)
            logger.info("{0}", i);
        auto *panel = new LogPanel(log);
        panel->open(&program.window());
        const auto all = panel->findChildren<QPlainTextEdit *>();
        const QPlainTextEdit *page = *std::ranges::find(all, "All", &QWidget::accessibleName);
        const auto shown = [&] {
            const QStringList text = page->toPlainText().split('\n', Qt::SkipEmptyParts);
            return text.value(1) + '-' + text.value(text.size() - 1);
        };
        QTEST(shown(), "first");
        auto *step = panel->findChild<QSpinBox *>();
        QCOMPARE(step->maximum(), pages.size());
        for (int page = 1; page <= pages.size(); ++page) {
            step->setValue(page);
            QVERIFY(program.user.press("Show"));
            QCOMPARE(shown(), pages[page - 1]);
        }
    }
};

PALVANT_SUITE(DialogsTest)
#include "DialogsTest.moc"
