#include "lib/containers/TileLayoutEX.h"
#include "lib/containers/ViewStackEX.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

struct Stack : ViewStackEX {
    explicit Stack(int pages) {
        connect(this, &ViewStackEX::selectionChanged, this, [this](int from, int to, QWidget *page) {
            log << QString("%1 to %2: %3").arg(from).arg(to).arg(page->objectName());
        });
        connect(this, &ViewStackEX::collectionChanged, this, [this](Change change, QWidget *, int index) {
            log << QVariant::fromValue(change).toString() + QString::number(index);
        });
        for (int i = 0; i < pages; ++i)
            addElement(page(QString(QChar('A' + i))));
        settle();
        log.clear();
    }
    static QWidget *page(const QString &name) {
        auto *page = new QWidget;
        page->setObjectName(name);
        return page;
    }
    // The page that is on the screen after the next pass.
    QString settle() {
        CommitPass::validateNow();
        QString shown;
        for (QWidget *page : toArray())
            shown += page->isHidden() ? QString() : page->objectName();
        return shown;
    }
    QStringList log;
};

} // namespace

class ContainersTest : public QObject {
    Q_OBJECT

private slots:
    void oneOfThePagesIsShown() {
        Stack stack(0);
        QCOMPARE(stack.selectedIndex(), -1);
        for (const QString name : {"A", "B", "C"})
            stack.addElement(Stack::page(name));
        QCOMPARE(stack.settle(), "A");
        QCOMPARE(stack.log, QStringList({"Add0", "Add1", "Add2", "-1 to 0: A"}));

        stack.log.clear();
        stack.setSelectedIndex(1);
        stack.setSelectedIndex(2);
        QCOMPARE(stack.settle(), "C");
        stack.nextIndex();
        stack.setSelectedChild(&stack);
        stack.setSelectedIndex(2);
        QCOMPARE(stack.settle(), "C");
        QCOMPARE(stack.log, QStringList{"1 to 2: C"});
        for (int none : {-1, 7}) {
            stack.setSelectedIndex(none);
            QCOMPARE(stack.settle(), "");
        }
        QCOMPARE(stack.log.size(), 1);
    }

    void aNewPageDoesNotReplaceTheShownOne_data() {
        QTest::addColumn<int>("at");
        QTest::addColumn<int>("selected");
        QTest::addColumn<QStringList>("log");
        QTest::newRow("before") << 1 << 3 << QStringList{"Add1", "2 to 3: C"};
        QTest::newRow("in its place") << 2 << 3 << QStringList{"Add2", "2 to 3: C"};
        QTest::newRow("after") << 3 << 2 << QStringList{"Add3"};
    }
    void aNewPageDoesNotReplaceTheShownOne() {
        QFETCH(int, at);
        QFETCH(QStringList, log);
        Stack stack(4);
        stack.setSelectedIndex(2);
        stack.settle();
        stack.log.clear();
        stack.addElementAt(Stack::page("X"), at);
        QCOMPARE(stack.settle(), "C");
        QTEST(stack.selectedIndex(), "selected");
        QCOMPARE(stack.log, log);
    }

    void theSelectionAfterAPageWasRemoved() {
        Stack stack(4);
        stack.setSelectedIndex(1);
        stack.settle();

        // A page before the shown one is removed. The shown page stays, and the selected index now means the
        // next page.
        delete stack.removeElementAt(0);
        QCOMPARE(stack.settle(), "B");
        QCOMPARE(stack.selectedIndex(), 1);
        stack.setSelectedIndex(1);
        QCOMPARE(stack.settle(), "C");

        // The shown page is deleted. Nothing is shown then, until the same index is selected again.
        delete stack.getItemAt(1);
        QCOMPARE(stack.length(), 2);
        QCOMPARE(stack.settle(), "");
        stack.setSelectedIndex(1);
        QCOMPARE(stack.settle(), "D");

        stack.log.clear();
        delete stack.removeLastElement();
        delete stack.removeFirstElement();
        QVERIFY(!stack.removeElementAt(0));
        QCOMPARE(stack.selectedIndex(), -1);
        QVERIFY(!stack.selectedChild());
        QCOMPARE(stack.settle(), "");
        QCOMPARE(stack.log, QStringList({"Remove1", "Remove0"}));
    }

    void tabsAreToldOfNewLabels() {
        Stack stack(2);
        stack.getItemAt(1)->setWindowTitle("Chat");
        const QPointer<QWidget> page = stack.getItemAt(0);
        stack.removeAllElements();
        QCOMPARE(stack.log, QStringList({"Label1", "Reset-1"}));
        QTRY_VERIFY(!page);
    }

    void tilesAreAsLargeAsFit_data() {
        QTest::addColumn<QSize>("container");
        QTest::addColumn<int>("elements");
        QTest::addColumn<QSizeF>("proportion");
        QTest::addColumn<QRect>("first");
        QTest::addColumn<QRect>("last");
        const QSizeF square(10, 10);
        QTest::newRow("one") << QSize(400, 300) << 1 << square << QRect(50, 0, 300, 300)
                             << QRect(50, 0, 300, 300);
        QTest::newRow("exact") << QSize(400, 300) << 4 << square << QRect(50, 0, 150, 150)
                               << QRect(200, 150, 150, 150);
        QTest::newRow("overshoot") << QSize(400, 302) << 4 << square << QRect(49, 0, 151, 151)
                                   << QRect(200, 151, 151, 151);
        QTest::newRow("last row not full")
            << QSize(401, 300) << 5 << square << QRect(1, 17, 133, 133) << QRect(201, 150, 133, 133);
        QTest::newRow("never wider than the container")
            << QSize(100, 1000) << 2 << square << QRect(0, 400, 100, 100) << QRect(0, 500, 100, 100);
        QTest::newRow("too many") << QSize(50, 50) << 100 << square << QRect(0, 0, 10, 10)
                                  << QRect(40, 190, 10, 10);
        QTest::newRow("rows of like length")
            << QSize(400, 200) << 5 << square << QRect(50, 0, 100, 100) << QRect(200, 100, 100, 100);
        QTest::newRow("wide") << QSize(640, 360) << 3 << QSizeF(16, 9) << QRect(0, 0, 320, 180)
                              << QRect(160, 180, 320, 180);
    }
    void tilesAreAsLargeAsFit() {
        QFETCH(QSize, container);
        QFETCH(int, elements);
        QFETCH(QSizeF, proportion);
        QWidget widget;
        auto *layout = new TileLayoutEX(&widget);
        layout->minElementWidth = proportion.width();
        layout->minElementHeight = proportion.height();
        auto *hidden = new QWidget;
        layout->addWidget(hidden);
        hidden->hide();
        QList<QWidget *> tiles;
        for (int i = 0; i < elements; ++i)
            layout->addWidget(tiles.emplaceBack(new QWidget));
        layout->setGeometry({{}, container});
        QTEST(tiles.first()->geometry(), "first");
        QTEST(tiles.last()->geometry(), "last");
        QCOMPARE(layout->contentSize().height(), tiles.last()->geometry().bottom() + 1);
    }

    void noTiles() {
        QWidget widget;
        auto *layout = new TileLayoutEX(&widget);
        layout->setGeometry({0, 0, 40, 30});
        QCOMPARE(layout->contentSize(), QSize(40, 30));
        auto *hidden = new QWidget;
        layout->addWidget(hidden);
        hidden->hide();
        layout->setGeometry({0, 0, 40, 30});
        QCOMPARE(layout->contentSize(), QSize(0, 0));
        QCOMPARE(layout->tileResponder().column, 0);
    }
};

PALVANT_SUITE(ContainersTest)
#include "ContainersTest.moc"
