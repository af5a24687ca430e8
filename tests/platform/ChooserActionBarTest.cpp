#include "platform/widgets/phone/ChooserActionBar.h"
#include "platform/widgets/Button.h"
#include "support/Suite.h"

using namespace palvant;

class ChooserActionBarTest : public QObject {
    Q_OBJECT

private slots:
    void init() {
        bar = std::make_unique<ChooserActionBar>();
        for (Button *&button : buttons) {
            button = new Button("tabButton", "Tab");
            bar->addButton(button);
        }
        changes.clear();
        connect(bar.get(), &ChooserActionBar::changed, this, [this](int index) { changes << index; });
    }

    void cleanup() { bar.reset(); }

    void anIndexBeyondTheEndsSelectsTheNearestButton_data() {
        QTest::addColumn<int>("set");
        QTest::addColumn<int>("chosen");
        QTest::newRow("below") << -5 << 0;
        QTest::newRow("first") << 0 << 0;
        QTest::newRow("beyond") << 7 << 2;
    }

    void anIndexBeyondTheEndsSelectsTheNearestButton() {
        QFETCH(int, set);
        QFETCH(int, chosen);
        bar->setSelectedIndex(set);
        QCOMPARE(changes, QList<int>());
        CommitPass::validateNow();
        QCOMPARE(changes, QList<int>{chosen});
        QCOMPARE(bar->selectedIndex(), chosen);
        QVERIFY(buttons[chosen]->isChecked());
    }

    void tapChoosesOnceAndKeysMoveOn() {
        QTest::mouseClick(buttons[1], Qt::LeftButton);
        CommitPass::validateNow();
        QTest::mouseClick(buttons[1], Qt::LeftButton);
        bar->setSelectedIndex(1);
        CommitPass::validateNow();
        QCOMPARE(changes, QList<int>{1});
        QVERIFY(buttons[1]->isChecked());

        bar->resize(300, 43);
        bar->show();
        bar->activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(bar.get()));
        buttons[1]->setFocus();
        QTest::keyClick(buttons[1], Qt::Key_Right);
        CommitPass::validateNow();
        QCOMPARE(changes, QList<int>({1, 2}));
        QVERIFY(!buttons[1]->isChecked());
    }

    void emptyBarChoosesNothing() {
        ChooserActionBar empty;
        QSignalSpy changed(&empty, &ChooserActionBar::changed);
        empty.setSelectedIndex(3);
        CommitPass::validateNow();
        QCOMPARE(empty.selectedIndex(), -1);
        QCOMPARE(changed.size(), 0);
    }

private:
    std::unique_ptr<ChooserActionBar> bar;
    std::array<Button *, 3> buttons{};
    QList<int> changes;
};

PALVANT_SUITE(ChooserActionBarTest)
#include "ChooserActionBarTest.moc"
