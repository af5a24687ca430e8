#include "platform/widgets/ZoomArea.h"
#include "support/Input.h"
#include "support/Phone.h"
#include "support/Suite.h"

using namespace palvant;

namespace {

// Touches the screen with one or more fingers. Each finger has its place in the list.
class Hand {
public:
    explicit Hand(QWidget &widget) : m_window(widget.window()->windowHandle()) {}

    void press(const QList<QPoint> &places) {
        auto touch = QTest::touchEvent(m_window, m_device.get());
        for (int finger = 0; finger < places.size(); ++finger)
            touch.press(finger, places[finger]);
        m_places = places;
    }
    // Moves in small steps, as real fingers do.
    void moveTo(const QList<QPoint> &places) {
        const QList<QPoint> from = m_places;
        for (int step = 1; step <= 10; ++step) {
            auto touch = QTest::touchEvent(m_window, m_device.get());
            for (int finger = 0; finger < places.size(); ++finger)
                touch.move(finger, from[finger] + (places[finger] - from[finger]) * step / 10);
        }
        m_places = places;
    }
    void release() {
        auto touch = QTest::touchEvent(m_window, m_device.get());
        for (int finger = 0; finger < m_places.size(); ++finger)
            touch.release(finger, m_places[finger]);
    }
    void tap(const QPoint &place) {
        press({place});
        release();
    }

private:
    QWindow *const m_window;
    const std::unique_ptr<QPointingDevice> m_device{QTest::createTouchDevice()};
    QList<QPoint> m_places;
};

} // namespace

class ZoomAreaTest final : public QObject {
    Q_OBJECT

private slots:
    void init() {
        m_area = std::make_unique<ZoomArea>();
        m_area->setPageSize({400, 300});
        test::show(*m_area, {600, 300});
        QCOMPARE(m_area->place(), QRectF(100, 0, 400, 300));
    }

    void aPageStaysUnderTwoFingers() {
        Hand hand(*m_area);
        const QList<QPoint> from{{250, 100}, {350, 100}}, to{{150, 140}, {350, 140}};
        const auto held = [&](const QPoint &place) {
            return (place - m_area->place().topLeft()) / m_area->scale();
        };
        const QList<QPointF> before{held(from[0]), held(from[1])};
        hand.press(from);
        hand.moveTo(to);
        QCOMPARE(m_area->scale(), 2.);
        for (int finger = 0; finger < 2; ++finger)
            QVERIFY(QLineF(held(to[finger]), before[finger]).length() < 1);
        hand.release();
    }

    void aPageCannotBeMovedOutOfSight_data() {
        QTest::addColumn<double>("scale");
        QTest::addColumn<QRectF>("settled");
        QTest::newRow("whole") << 1. << QRectF(100, 0, 400, 300);
        QTest::newRow("near") << 3. << QRectF(-600, -600, 1200, 900);
        QTest::newRow("far") << 0.5 << QRectF(200, 75, 200, 150);
    }
    void aPageCannotBeMovedOutOfSight() {
        QFETCH(double, scale);
        QFETCH(QRectF, settled);
        m_area->setScale(scale);
        Hand hand(*m_area);
        hand.press({{590, 290}});
        hand.moveTo({{-2000, -2000}});
        hand.release();
        QTRY_COMPARE(m_area->place(), settled);
    }

    void tapsOfOneFingerCount() {
        QSignalSpy taps(m_area.get(), &ZoomArea::doubleTapped);
        Hand hand(*m_area);
        hand.tap({300, 150});
        QCOMPARE(taps.size(), 0);
        hand.tap({302, 151});
        QCOMPARE(taps.size(), 1);
        hand.tap({300, 150});
        hand.press({{300, 150}});
        hand.moveTo({{360, 150}});
        hand.release();
        QCOMPARE(taps.size(), 1);
        QTest::mouseDClick(m_area->windowHandle(), Qt::LeftButton, {}, {100, 100});
        QCOMPARE(taps.size(), 2);
    }

    // First the page gets another size, then the area.
    void aFittedPageStaysFitted_data() {
        QTest::addColumn<int>("percent"); // 0: as wide as the area
        QTest::addColumn<QSizeF>("turned");
        QTest::addColumn<QSizeF>("resized");
        QTest::newRow("the width") << 0 << QSizeF(600, 600) << QSizeF(500, 500);
        QTest::newRow("a size") << 50 << QSizeF(100, 100) << QSizeF(100, 100);
    }
    void aFittedPageStaysFitted() {
        QFETCH(int, percent);
        m_area->setLimits(5, 200);
        if (percent > 0)
            m_area->setPercent(percent);
        else
            m_area->fitWidth();
        m_area->setPageSize({200, 200});
        QTEST(m_area->place().size(), "turned");
        m_area->resize(500, 300);
        QTEST(m_area->place().size(), "resized");
        m_area->resize(600, 300);
    }

    void atTheNaturalScaleEachPixelIsAPixelOfTheScreen() {
        m_area->setPageSize({960, 540});
        m_area->setScale(m_area->naturalScale());
        QCOMPARE(m_area->place(), QRectF(-180, -120, 960, 540));
        m_area->setPageSize({200, 100});
        m_area->setScale(m_area->naturalScale());
        QCOMPARE(m_area->place(), QRectF(200, 100, 200, 100));
    }

    void theWheelZoomsWhatIsUnderTheMouse() {
        m_area->setScale(2);
        const QPointF mouse(200, 60);
        const auto shown = [&] { return (mouse - m_area->place().topLeft()) / m_area->scale(); };
        const QPointF before = shown();
        const auto turn = [&](int angle) {
            QWheelEvent event(mouse, m_area->mapToGlobal(mouse), {}, {0, angle}, {}, {}, Qt::NoScrollPhase,
                              false);
            QCoreApplication::sendEvent(m_area.get(), &event);
        };
        for (int i = 0; i < 6; ++i)
            turn(120);
        QVERIFY(m_area->scale() > 5);
        QVERIFY(QLineF(shown(), before).length() < 0.01);
        for (int i = 0; i < 50; ++i)
            turn(120);
        QCOMPARE(m_area->scale(), 10.);
        for (int i = 0; i < 100; ++i)
            turn(-120);
        QCOMPARE(m_area->scale(), 0.1);
    }

    // A swipe asks for another page only if the whole page is in sight.
    void aSwipeAsksForAnotherPage() {
        QSignalSpy swipes(m_area.get(), &ZoomArea::swiped);
        const auto swipe = [&](const QPoint &from, const QPoint &to) {
            Hand hand(*m_area);
            hand.press({from});
            hand.moveTo({to});
            hand.release();
        };
        swipe({400, 150}, {200, 160});
        QTRY_COMPARE(m_area->place(), QRectF(100, 0, 400, 300));
        swipe({200, 150}, {400, 140});
        swipe({300, 50}, {200, 250});
        swipe({300, 150}, {280, 150});
        m_area->setScale(2);
        swipe({400, 150}, {200, 160});
        QCOMPARE(swipes.size(), 2);
        QCOMPARE(swipes[0][0], 1);
        QCOMPARE(swipes[1][0], -1);
    }

    void aZoomedPageStaysWhenTheAreaGrows() {
        m_area->setScale(3);
        const QRectF before = m_area->place();
        m_area->resize(600, 360);
        QTRY_COMPARE(m_area->place(), before);
        m_area->setScale(1);
        m_area->resize(400, 360);
        QTRY_COMPARE(m_area->place(), QRectF(0, 30, 400, 300));
        m_area->setScale(0.5);
        m_area->resize(200, 75);
        QTRY_COMPARE(m_area->place(), QRectF(50, 0, 100, 75));
    }

private:
    test::Phone m_phone;
    std::unique_ptr<ZoomArea> m_area;
};

PALVANT_SUITE(ZoomAreaTest)
#include "ZoomAreaTest.moc"
