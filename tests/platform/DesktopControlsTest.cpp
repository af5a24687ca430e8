#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/CheckboxGroup.h"
#include "platform/widgets/desktop/DataGrid.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/PanelClosable.h"
#include "platform/widgets/desktop/ProgressBar.h"
#include "platform/widgets/desktop/ResizeTriangle.h"
#include "platform/widgets/desktop/RowControls.h"
#include "platform/widgets/desktop/ScrollableContainer.h"
#include "platform/widgets/desktop/TabBarExtended.h"
#include "support/Input.h"
#include "support/Suite.h"

#include <QSignalSpy>
#include <QStandardItemModel>

using namespace palvant;

class Upload : public QObject {
    Q_OBJECT
signals:
    void progress(qint64 sent, qint64 total);
};

struct EventCounter : QObject {
    explicit EventCounter(QEvent::Type type) : type(type) {}
    const QEvent::Type type;
    int count = 0;
    bool eventFilter(QObject *, QEvent *event) override {
        count += event->type() == type;
        return false;
    }
};

class DesktopControlsTest : public QObject {
    Q_OBJECT

    template<class Control>
    static Control *shownIn(QWidget &window, Control *control) {
        auto *column = new QVBoxLayout(&window);
        column->addWidget(control);
        column->addStretch();
        test::show(window);
        return control;
    }

    static QAbstractButton *buttonNamed(QWidget *where, const QString &name) {
        for (auto *button : where->findChildren<QAbstractButton *>()) {
            if (button->accessibleName() == name && button->isVisible())
                return button;
        }
        return nullptr;
    }

    // A control that is added to a visible window appears one event later, and then gets its place.
    static void settle() {
        for (int turn = 0; turn < 3; ++turn)
            QCoreApplication::processEvents();
    }

private slots:
    void aTipSaysWhatTheTextSays() {
        const QString chat = "\"Questions\" & answers";
        QCOMPARE(ButtonWithIcon("close", chat).toolTip(), chat);
        QTextDocument shown;
        shown.setHtml(ButtonWithIcon("close", "<b>Bob").toolTip());
        QCOMPARE(shown.toPlainText(), "<b>Bob");
    }

    void initTestCase() { theme::setDensity(theme::Density::Mouse); }
    void cleanupTestCase() { theme::setDensity(theme::Density::Finger); }

    void tabsKeepTheirSettings() {
        QWidget window;
        auto *bar = shownIn(window, new TabBarExtended("Chats"));
        for (const char *label : {"one", "two", "three"})
            bar->addTab(label);
        bar->setPlusButton("New chat");
        QSignalSpy changed(bar, &TabBarExtended::changed), closing(bar, &TabBarExtended::closeClicked),
            plus(bar, &TabBarExtended::plusClicked);
        bar->setSelectedIndex(0);
        QCOMPARE(changed.size(), 0);
        settle();
        test::tap(bar->tab(1), {8, 8});
        QCOMPARE(changed.takeFirst()[0], 1);
        test::type(&window, Qt::Key_Tab);
        TabExtended *two = bar->tab(1);
        two->setNewMessage(true);
        bar->moveTab(1, 0);
        QVERIFY(bar->tab(0) == two && two->newMessage() && bar->selectedIndex() == 0);
        settle();
        test::tap(buttonNamed(bar->tab(2), "closeTab"));
        QCOMPARE(closing.takeFirst()[0], 2);
        QCOMPARE(bar->selectedIndex(), 0);
        QTest::mouseClick(bar->tab(1), Qt::MiddleButton);
        QCOMPARE(closing.takeFirst()[0], 1);
        bar->tab(1)->setCanClose(false);
        QTest::mouseClick(bar->tab(1), Qt::MiddleButton);
        QCOMPARE(closing.size(), 0);
        bar->removeTab(0);
        QCOMPARE(bar->selectedIndex(), -1);
        const TabExtended *four = bar->insertTab(1, "four");
        settle();
        QVERIFY(bar->tab(0)->x() < four->x() && four->x() < bar->tab(2)->x());
        QCOMPARE(changed.size(), 0);
        test::tap(buttonNamed(bar, "New chat"));
        QCOMPARE(plus.size(), 1);
    }

    void aLongRowOfTabsScrolls() {
        QWidget window;
        auto *bar = shownIn(window, new TabBarExtended("Chats"));
        for (int i = 0; i < 30; ++i)
            bar->addTab(QString("Chat %1").arg(i));
        settle();
        QVERIFY(!buttonNamed(bar, "scrollLeft"));
        auto *right = buttonNamed(bar, "scrollRight");
        QVERIFY(right->accessibleDescription().isEmpty());
        bar->tab(29)->setNewMessage(true);
        QVERIFY(!right->accessibleDescription().isEmpty());
        bar->setSelectedIndex(29);
        QVERIFY(buttonNamed(bar, "scrollLeft") && !buttonNamed(bar, "scrollRight"));
        QVERIFY(bar->rect().contains(QRect(bar->tab(29)->mapTo(bar, QPoint()), bar->tab(29)->size())));
        bar->tab(0)->setNewMessage(true);
        QVERIFY(!buttonNamed(bar, "scrollLeft")->accessibleDescription().isEmpty());
        const TabExtended *last = bar->addTab("The newest one of all");
        bar->setSelectedIndex(30);
        QTRY_VERIFY(last->isVisible() &&
                    bar->rect().contains(QRect(last->mapTo(bar, QPoint()), last->sizeHint())));
        settle();
        EventCounter counter(QEvent::LayoutRequest); // does it lay itself out again?
        buttonNamed(bar, "scrollLeft")->parent()->installEventFilter(&counter);
        settle();
        QCOMPARE(counter.count, 0);

        // The clicks that follow the last step to the right don't reach the last tab.
        bar->setSelectedIndex(0);
        right = buttonNamed(bar, "scrollRight");
        const QPoint place = right->mapTo(&window, right->rect().center());
        QSignalSpy changed(bar, &TabBarExtended::changed), closeClicked(bar, &TabBarExtended::closeClicked);
        QTest::mouseMove(window.windowHandle(), place);
        for (int click = 0; click < 100; ++click)
            QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {}, place);
        QVERIFY(bar->rect().contains(last->mapTo(bar, QPoint())));
        QVERIFY(changed.isEmpty() && closeClicked.isEmpty());
        QTest::mouseMove(window.windowHandle(), window.rect().bottomLeft());
        QTRY_VERIFY(!buttonNamed(bar, "scrollRight"));

        // A close button that is cut off by the edge brings its tab into sight.
        const auto *close = buttonNamed(bar->tab(15), "closeTab");
        auto *left = buttonNamed(bar, "scrollLeft");
        const QPoint edge = left->mapTo(&window, QPoint(left->width(), left->height() / 2));
        const int way = edge.x() - close->mapTo(&window, close->rect().center()).x();
        QWheelEvent wheel({5, 5}, {}, {way, 0}, {}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(left->parentWidget(), &wheel);
        QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {}, edge + QPoint(2, 0));
        QVERIFY(closeClicked.isEmpty());
        QTest::mouseClick(window.windowHandle(), Qt::LeftButton, {},
                          close->mapTo(&window, close->rect().center()));
        QCOMPARE(closeClicked.size(), 1);
    }

    void theKeyboardScrollsALongRow() {
        QWidget window;
        auto *row = new QWidget;
        auto *line = new QHBoxLayout(row);
        for (int i = 0; i < 30; ++i)
            line->addWidget(new ButtonWithIcon("close"));
        auto *container = shownIn(window, new ScrollableContainer(row));
        settle();
        const auto isInSight = [=](int button) {
            const QWidget *widget = line->itemAt(button)->widget();
            return widget->hasFocus() &&
                   container->rect().contains(QRect(widget->mapTo(container, QPoint()), widget->size()));
        };
        line->itemAt(0)->widget()->setFocus();
        test::type(&window, Qt::Key_Backtab, Qt::ShiftModifier);
        QVERIFY(isInSight(29));
        test::type(&window, Qt::Key_Tab);
        QVERIFY(isInSight(0));
    }

    void rowControlsStayHiddenWhenARowIsRemoved() {
        QWidget window;
        auto *other = new QLineEdit(&window);
        auto *list = shownIn(window, new QListWidget);
        list->addItems({"one", "two", "three"});
        list->setFixedHeight(100);
        auto *controls = new RowControls(list);
        controls->add(new QToolButton);
        QTest::mouseMove(window.windowHandle(), window.rect().bottomRight());
        list->setFocus();
        list->setCurrentRow(0);
        settle();
        QVERIFY(controls->isVisible());
        other->setFocus();
        settle();
        QVERIFY(!controls->isVisible());
        delete list->takeItem(0);
        settle();
        QVERIFY(!controls->isVisible());
    }

    void onlyTheKeyboardFramesARow() {
        QWidget window;
        auto *other = new QLineEdit(&window);
        auto *grid = shownIn(window, new DataGrid("People"));
        QStandardItemModel people(2, 1);
        grid->setModel(&people);
        settle();
        const QRect row = grid->visualRect(people.index(1, 0));
        const auto isFramed = [&] {
            return grid->viewport()->grab().toImage().pixelColor(0, row.center().y()) == theme::text;
        };
        test::tap(grid->viewport(), row.center());
        QVERIFY(grid->currentIndex().row() == 1 && !isFramed());
        other->setFocus();
        test::type(&window, Qt::Key_Tab);
        QVERIFY(grid->hasFocus() && isFramed());
    }

    void typedLettersFindARow() {
        QWidget window;
        auto *grid = shownIn(window, new DataGrid("People"));
        QStandardItemModel people(3, 2);
        for (const char *name : {"Anna", "Boris", "Clara"})
            people.setItem(name[0] - 'A', 1, new QStandardItem(name));
        grid->setModel(&people);
        grid->setSearchColumn(1);
        settle();
        grid->setCurrentIndex(people.index(0, 0));
        test::type(grid, Qt::Key_B);
        QCOMPARE(grid->currentIndex().row(), 1);
    }

    void theRowUnderTheMouseStaysThere() {
        QWidget window;
        auto *grid = shownIn(window, new DataGrid("People"));
        QStandardItemModel people(100, 1);
        grid->setModel(&people);
        settle();
        QScrollBar &bar = *grid->verticalScrollBar();
        bar.setValue(bar.maximum() / 2);
        const QPoint mouse = grid->viewport()->rect().center();
        QCursor::setPos(grid->viewport()->mapToGlobal(mouse));
        settle();
        const QPersistentModelIndex row = grid->indexAt(mouse);
        people.insertRows(0, 3);
        settle();
        QCOMPARE(grid->indexAt(mouse), row);
        people.removeRow(row.row() - 1);
        settle();
        QCOMPARE(grid->indexAt(mouse), row);
        grid->sortByColumn(0, Qt::DescendingOrder);
        settle();
        QCOMPARE(bar.value(), 0);
        people.insertRows(0, 1); // at the top, new rows are in sight
        settle();
        QCOMPARE(bar.value(), 0);
    }

    // In a list that is sorted by raised hands, somebody raises a hand. Only this row goes to the top.
    void theListStaysWhenARowIsSortedAway() {
        QWidget window;
        auto *grid = shownIn(window, new DataGrid("People"));
        QStandardItemModel people(100, 1);
        for (int row = 0; row < people.rowCount(); ++row)
            people.setData(people.index(row, 0), 100 + row);
        grid->setModel(&people);
        settle();
        QScrollBar &bar = *grid->verticalScrollBar();
        const int before = bar.maximum() / 2;
        const QPoint mouse = grid->viewport()->rect().center();
        QCursor::setPos(grid->viewport()->mapToGlobal(mouse));
        for (const QPoint &place : {QPoint(0, 0), mouse}) {
            bar.setValue(before);
            settle();
            people.setData(grid->indexAt(place), 0);
            people.sort(0);
            settle();
            QVERIFY(std::abs(bar.value() - before) <= grid->visualRect(grid->indexAt(mouse)).height());
        }
    }

    void checkBoxesShareAList() {
        CheckboxGroup group;
        CheckboxExtended a("A", &group, "a"), b("B", &group, "b"), c("C", &group, "c");
        for (QCheckBox *box : {&a, &c, &b})
            box->click();
        QCOMPARE(group.selectedValue(), QVariantList({"a", "c", "b"}));
        c.click();
        a.setValue("d");
        QCOMPARE(group.selectedValue(), QVariantList({"b", "d"}));
        b.click();
        group.setSelectedValue({"c"});
        QVERIFY(c.isChecked() && a.isChecked() && !b.isChecked());
    }

    void barsShowPercentages() {
        ProgressBar bar("Upload");
        QCOMPARE(bar.percent(), 0.);
        bar.setLabel("%3%% of %3");
        bar.setProgress(50, 200);
        QCOMPARE(bar.accessibleDescription(), "25% of %3");
        bar.setProgress(qQNaN(), 100);
        QCOMPARE(bar.percent(), 25.);
        bar.setRange(100, 200);
        bar.setValue(150);
        QCOMPARE(bar.percent(), 50.);
        bar.setProgress(300, 200);
        QCOMPARE(bar.percent(), 100.);
        bar.setRange(0, 200);
        Upload before, now;
        bar.setSource(&before, &Upload::progress);
        bar.setSource(&now, &Upload::progress);
        emit now.progress(30, 200);
        emit before.progress(90, 200);
        QCOMPARE(bar.percent(), 15.);

        PercentBar share;
        for (const auto &[count, all, percent] :
             {std::tuple(1, 3, 33.3), {2, 3, 66.7}, {1, 8, 12.5}, {5, 4, 0.}, {0, 0, 0.}}) {
            share.setAnswers(count, all);
            QCOMPARE(share.percent(), percent);
        }
    }

    // Two answers come so quickly that the bar hasn't moved yet.
    void aShareShowsItsLastNumber() {
        QWidget window;
        auto *share = shownIn(window, new PercentBar);
        settle();
        share->setAnswers(1, 2);
        share->repaint();
        EventCounter paints(QEvent::Paint);
        share->installEventFilter(&paints);
        share->setAnswers(0, 2);
        settle();
        QVERIFY(paints.count > 0);
    }

    void aPanelFoldsToItsHeader() {
        QWidget window;
        auto *content = new QWidget;
        content->setFixedHeight(100);
        auto *panel = shownIn(window, new PanelClosable("Files", content));
        auto *add = new QPushButton("Add");
        panel->addToHeader(add);
        settle();
        QTRY_COMPARE(panel->height(), panel->sizeHint().height());
        const int open = panel->height();
        QSignalSpy changed(panel, &PanelClosable::collapseChanged);
        test::tap(add);
        QVERIFY(!panel->collapse());
        test::tap(buttonNamed(panel, "Files"));
        QTRY_COMPARE(panel->height(), open - 100);
        test::tap(buttonNamed(panel, "Files"));
        QTRY_COMPARE(panel->height(), open);
        panel->setCollapseEnabled(false);
        test::tap(panel, {8, 8});
        QCOMPARE(changed.size(), 2);
    }

    void aCornerResizes() {
        QWidget window;
        auto *box = new QWidget(&window);
        box->setMinimumSize(50, 50);
        box->setGeometry(100, 100, 200, 100);
        ResizeTriangle corner(box);
        test::show(window);
        corner.show();
        const auto drag = [&](const QPoint &by) {
            const QPoint from = box->geometry().bottomRight() - QPoint(5, 5);
            QTest::mousePress(window.windowHandle(), Qt::LeftButton, {}, from);
            QTest::mouseMove(window.windowHandle(), from + by);
            QTest::mouseRelease(window.windowHandle(), Qt::LeftButton, {}, from + by);
            return box->size();
        };
        QCOMPARE(drag({30, 20}), QSize(230, 120));
        QCOMPARE(drag({-300, -300}), QSize(50, 50));
        QCOMPARE(drag({2000, 2000}), QSize(540, 260));
    }

    void aButtonOpensAndClosesItsMenu() {
        QWidget window;
        auto *button = shownIn(window, new QPushButton("Room"));
        auto *menu = new QMenu(&window);
        menu->addAction("Full screen");
        QSignalSpy chosen(menu->addAction("Leave"), &QAction::triggered);
        openByButton(button, menu);
        test::tap(button);
        QVERIFY(menu->isVisible() && button->isChecked());
        QCOMPARE(menu->pos(), button->mapToGlobal(QPoint(0, button->height())));
        // For the open menu, a press on the button is a press outside. It closes the menu, and must not open
        // it again.
        QTest::mouseClick(menu, Qt::LeftButton, {}, menu->mapFromGlobal(button->mapToGlobal(QPoint(5, 5))));
        QVERIFY(!menu->isVisible() && !button->isChecked());
        test::tap(button);
        QTest::keyClick(menu, Qt::Key_L);
        QTest::keyClick(menu, Qt::Key_Return);
        QCOMPARE(chosen.size(), 1);
        QVERIFY(!button->isChecked());
    }

    // Opened by keyboard, a menu begins at its first entry.
    void enterHeldTooLongChoosesNothing() {
        QWidget window;
        auto *button = shownIn(window, new QPushButton("Emotion"));
        auto *menu = new QMenu(&window);
        QSignalSpy chosen(menu->addAction("I agree"), &QAction::triggered);
        openByButton(button, menu);
        button->setFocus();
        test::type(button, Qt::Key_Space);
        QVERIFY(menu->activeAction());
        QKeyEvent held(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r", true);
        QCoreApplication::sendEvent(menu, &held);
        QVERIFY(chosen.isEmpty());
        QTest::keyClick(menu, Qt::Key_Return);
        QCOMPARE(chosen.size(), 1);
    }
};

PALVANT_SUITE(DesktopControlsTest)
#include "DesktopControlsTest.moc"
