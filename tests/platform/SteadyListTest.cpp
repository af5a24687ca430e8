#include "platform/widgets/SteadyList.h"
#include "platform/widgets/Theme.h"
#include "support/Input.h"
#include "support/Suite.h"

#include <QStringListModel>

using namespace palvant;

class SteadyListTest final : public QObject {
    Q_OBJECT

private slots:
    // With the new rows, a scroll bar appears. It takes room from the rows, so they are laid out once more.
    void rowsThatNeedAScrollBar() {
        QStringListModel model(QStringList("read"));
        SteadyList list;
        list.setModel(&model);
        list.resize(200, 300);
        list.show();
        list.doItemsLayout();
        QVERIFY(!list.verticalScrollBar()->isVisible());
        const QPersistentModelIndex read = model.index(0);
        QCOMPARE(list.visualRect(read).top(), 0);
        model.insertRows(0, 50);
        list.doItemsLayout();
        QVERIFY(list.verticalScrollBar()->isVisible());
        QCOMPARE(list.visualRect(read).bottom(), list.viewport()->height() - 1); // at the end of the list
        model.insertRows(51, 50);
        list.doItemsLayout();
        const int top = list.visualRect(read).top();
        model.insertRows(0, 50);
        list.doItemsLayout();
        QCOMPARE(list.visualRect(read).top(), top);
    }

    void aRowThatMovesDoesNotTakeTheListAlong() {
        QStringListModel model;
        model.insertRows(0, 100);
        SteadyList list;
        list.setModel(&model);
        test::show(list, {200, 305});
        list.doItemsLayout();
        QScrollBar &bar = *list.verticalScrollBar();
        bar.setValue(bar.maximum() / 2);
        const int before = bar.value();
        const int first = list.indexAt({5, 2}).row();
        QVERIFY(before > 0 && model.moveRows({}, first, 1, {}, 0));
        list.doItemsLayout();
        QCOMPARE(bar.value(), before);
    }

    void aPressedListDoesNotScroll() {
        theme::setDensity(theme::Density::Mouse);
        const auto back = qScopeGuard([] { theme::setDensity(theme::Density::Finger); });
        QStringListModel model;
        model.insertRows(0, 50);
        SteadyList list;
        list.setModel(&model);
        list.followEnd();
        test::show(list, {200, 305});
        QTRY_VERIFY(list.verticalScrollBar()->maximum() > 0 && list.isAtEnd());
        const QScrollBar *bar = list.verticalScrollBar();
        const int place = bar->value();
        const QPoint cut(50, 2); // on the row that the upper edge cuts
        QTest::mouseMove(list.windowHandle(), cut);
        QTest::mousePress(list.windowHandle(), Qt::LeftButton, {}, cut);
        model.insertRows(50, 1);
        QTRY_VERIFY(bar->maximum() > place);
        QTest::qWait(QApplication::doubleClickInterval() + 200); // by then Qt would have scrolled to the row
        QCOMPARE(bar->value(), place);

        QTest::mouseRelease(list.windowHandle(), Qt::LeftButton, {}, cut);
        QTRY_VERIFY(bar->value() > place && list.isAtEnd());
        const int end = bar->value();
        model.insertRows(51, 1);
        QTRY_VERIFY(bar->value() > end && list.isAtEnd());
    }
};

PALVANT_SUITE(SteadyListTest)
#include "SteadyListTest.moc"
