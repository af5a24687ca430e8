#include "platform/widgets/SteadyList.h"
#include "support/Suite.h"

#include <QStringListModel>

using namespace palvant;

class SteadyListTest final : public QObject {
    Q_OBJECT

private slots:
    // The scroll bar that comes with them takes room from the rows, which are laid out once more for that.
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
        QCOMPARE(list.visualRect(read).bottom(), list.viewport()->height() - 1); // as near as the end allows
        model.insertRows(51, 50);
        list.doItemsLayout();
        const int top = list.visualRect(read).top();
        model.insertRows(0, 50);
        list.doItemsLayout();
        QCOMPARE(list.visualRect(read).top(), top);
    }
};

PALVANT_SUITE(SteadyListTest)
#include "SteadyListTest.moc"
