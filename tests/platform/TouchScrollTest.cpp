#include "platform/widgets/TouchScroll.h"
#include "platform/widgets/Theme.h"
#include "support/Input.h"
#include "support/Suite.h"

using namespace palvant;

class TouchScrollTest : public QObject {
    Q_OBJECT

private slots:
    // A drag that starts on a button scrolls, and doesn't press the button. A tap presses the button.
    void dragScrollsAndTapPresses() {
        // Otherwise, a newer Qt takes a drag right after a tap for a double click.
        QGuiApplication::styleHints()->setMouseDoubleClickInterval(0);
        const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
        QScrollArea area;
        auto *content = new QWidget;
        content->setFixedSize(200, 2000);
        auto *button = new QPushButton("Press", content);
        button->setGeometry(0, 0, 200, 200);
        QSignalSpy clicked(button, &QPushButton::clicked);
        area.setWidget(content);
        area.resize(200, 200);
        scrollByTouch(&area);
        area.show();
        QVERIFY(QTest::qWaitForWindowExposed(&area));

        QTest::touchEvent(button, finger.get()).press(0, {100, 150});
        QTest::touchEvent(button, finger.get()).release(0, {100, 150});
        QTRY_COMPARE(clicked.size(), 1);

        QTest::touchEvent(&area, finger.get()).press(0, {100, 180});
        for (int y = 170; y >= 60; y -= 10)
            QTest::touchEvent(&area, finger.get()).move(0, {100, y});
        QTest::touchEvent(&area, finger.get()).release(0, {100, 60});
        QTRY_VERIFY(area.verticalScrollBar()->value() > 20);
        QCOMPARE(clicked.size(), 1);
    }

    // If a finger rests on a row and then moves on, no row is chosen, whether the list scrolls or not.
    void aDragLeavesTheMarksAsTheyWere_data() {
        QTest::addColumn<int>("lines");
        QTest::newRow("scrolls") << 100;
        QTest::newRow("all in sight") << 15;
    }
    void aDragLeavesTheMarksAsTheyWere() {
        QFETCH(int, lines);
        QStringList texts;
        for (int line = 0; line < lines; ++line)
            texts.append(QString::number(line));
        QListView list;
        list.setModel(new QStringListModel(texts, &list));
        scrollByTouch(&list);
        const QModelIndex chosen = list.model()->index(1, 0);
        list.setCurrentIndex(chosen);
        test::show(list, {200, 500});
        QSignalSpy clicked(&list, &QListView::clicked);

        QWindow *window = list.windowHandle();
        const int from = list.visualRect(list.model()->index(13, 0)).center().y();
        const int to = list.visualRect(list.model()->index(2, 0)).center().y();
        QTest::mousePress(window, Qt::LeftButton, {}, {100, from});
        QTRY_VERIFY(list.currentIndex() != chosen);
        for (int y = from; y > to; y -= 5)
            QTest::mouseMove(window, {100, y}, 1);
        QTest::mouseRelease(window, Qt::LeftButton, {}, {100, to});
        QTRY_COMPARE(list.verticalScrollBar()->value() > 0, lines == 100);
        QCOMPARE(list.currentIndex(), chosen);
        QCOMPARE(list.selectionModel()->selectedIndexes(), QModelIndexList() << chosen);
        QCOMPARE(clicked.size(), 0);
    }

    void aPressThatEndsOnAnotherRowDoesNotScroll() {
        theme::setDensity(theme::Density::Mouse);
        const auto back = qScopeGuard([] { theme::setDensity(theme::Density::Finger); });
        QListWidget list;
        for (int line = 0; line < 100; ++line)
            list.addItem(QString::number(line));
        scrollByTouch(&list);
        list.setCurrentRow(1);
        test::show(list, {200, 500});
        list.scrollToBottom();
        const int place = list.verticalScrollBar()->value();
        QTest::mousePress(list.windowHandle(), Qt::LeftButton, {}, {100, 100});
        QTRY_VERIFY(list.currentRow() != 1);
        QTest::mouseRelease(list.windowHandle(), Qt::LeftButton, {}, {100, 400});
        QTRY_COMPARE(list.currentRow(), 1);
        QCOMPARE(list.verticalScrollBar()->value(), place);
    }

    void aListSeesTheMouseAgainAfterItsMenu() {
        QListWidget list;
        list.addItems({"one", "two", "three"});
        list.setMouseTracking(true);
        scrollByTouch(&list);
        test::show(list, {200, 500});
        const auto rowAt = [&](int row) { return list.visualItemRect(list.item(row)).center(); };
        QMenu menu;
        menu.addAction("Rename");
        QTest::mousePress(list.windowHandle(), Qt::RightButton, {}, rowAt(0));
        menu.popup(list.mapToGlobal(QPoint(100, 300)));
        QTest::mouseRelease(list.windowHandle(), Qt::RightButton, {}, rowAt(0));
        menu.close();
        QSignalSpy entered(&list, &QListView::entered);
        QTest::mouseMove(list.windowHandle(), rowAt(2));
        QTRY_COMPARE(entered.size(), 1);
    }
};

PALVANT_SUITE(TouchScrollTest)
#include "TouchScrollTest.moc"
