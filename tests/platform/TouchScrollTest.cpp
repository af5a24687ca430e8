#include "platform/widgets/TouchScroll.h"
#include "support/Suite.h"

using namespace palvant;

class TouchScrollTest : public QObject {
    Q_OBJECT

private slots:
    // A drag that starts on a button scrolls and presses nothing; a tap presses it.
    void dragScrollsAndTapPresses() {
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
};

PALVANT_SUITE(TouchScrollTest)
#include "TouchScrollTest.moc"
