#include "mobile/share/DesktopFrame.h"
#include "support/Suite.h"

using palvant::mobile::DesktopFrame;

class DesktopFrameTest final : public QObject {
    Q_OBJECT

private slots:
    void init();
    void fitsOrShowsEachPixel_data();
    void fitsOrShowsEachPixel();
    void keepsWhatLiesUnderTwoFingers();
    void isNeverLost();
    void toldOfADoubleTap();

private:
    // Where the picture's pixel is seen.
    QPointF seen(QPointF pixel) const { return QPointF(m_picture->pos()) + pixel * m_area->zoom(); }

    std::unique_ptr<DesktopFrame> m_area;
    QWidget *m_picture = nullptr;
    QPointingDevice *const m_screen = QTest::createTouchDevice();
};

void DesktopFrameTest::init() {
    m_picture = new QWidget;
    m_area = std::make_unique<DesktopFrame>(m_picture);
    m_area->resize(600, 420);
    m_area->setPictureSize({1200, 840});
    m_area->show();
    QVERIFY(QTest::qWaitForWindowExposed(m_area.get()));
}

void DesktopFrameTest::fitsOrShowsEachPixel_data() {
    QTest::addColumn<QSize>("size");
    QTest::addColumn<QRect>("fitted");
    QTest::addColumn<QRect>("whole");
    QTest::newRow("wide") << QSize(960, 540) << QRect(0, 41, 600, 338) << QRect(-180, -60, 960, 540);
    QTest::newRow("small") << QSize(400, 300) << QRect(20, 0, 560, 420) << QRect(100, 60, 400, 300);
    QTest::newRow("tall") << QSize(800, 600) << QRect(20, 0, 560, 420) << QRect(-100, -90, 800, 600);
}

void DesktopFrameTest::fitsOrShowsEachPixel() {
    QFETCH(QSize, size);
    m_area->setPictureSize(size);
    QTEST(m_picture->geometry(), "fitted");
    m_area->setFitted(false);
    QTEST(m_picture->geometry(), "whole");
    m_area->setFitted(true);
    QTEST(m_picture->geometry(), "fitted");
}

void DesktopFrameTest::keepsWhatLiesUnderTwoFingers() {
    const QPointF left = QPointF(200, 200) / m_area->zoom(), right = QPointF(300, 200) / m_area->zoom();
    QTest::touchEvent(m_area.get(), m_screen)
        .press(0, {200, 200}, m_area.get())
        .press(1, {300, 200}, m_area.get());
    for (int i = 1; i <= 10; ++i)
        QTest::touchEvent(m_area.get(), m_screen)
            .move(0, {200 - 5 * i, 200 + i}, m_area.get())
            .move(1, {300 + 10 * i, 200 + i}, m_area.get());
    QVERIFY((seen(left) - QPointF(150, 210)).manhattanLength() < 3);
    QVERIFY((seen(right) - QPointF(400, 210)).manhattanLength() < 3);
    QTest::touchEvent(m_area.get(), m_screen)
        .release(0, {150, 210}, m_area.get())
        .release(1, {400, 210}, m_area.get());
    QVERIFY(!m_area->isFitted());
}

void DesktopFrameTest::isNeverLost() {
    const auto wheel = [&](QPointF at, int notches) {
        QWheelEvent event(at, m_area->mapToGlobal(at), {}, {0, 120 * notches}, Qt::NoButton, Qt::NoModifier,
                          Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(m_area.get(), &event);
    };
    const QPointF pixel = QPointF(100, 50) / m_area->zoom();
    wheel({100, 50}, 5);
    QVERIFY((seen(pixel) - QPointF(100, 50)).manhattanLength() < 3);
    QTest::mousePress(m_area.get(), Qt::LeftButton, {}, {10, 10});
    QTest::mouseMove(m_area.get(), {5000, 5000});
    QCOMPARE(m_picture->pos(), QPoint(0, 0));
    QTest::mouseMove(m_area.get(), {-9000, -9000});
    QCOMPARE(m_picture->geometry().bottomRight(), m_area->rect().bottomRight());
    QTest::mouseRelease(m_area.get(), Qt::LeftButton, {}, {-9000, -9000});
    wheel({300, 300}, -50);
    QCOMPARE(m_picture->geometry(), m_area->rect());
}

void DesktopFrameTest::toldOfADoubleTap() {
    QSignalSpy taps(m_area.get(), &DesktopFrame::doubleTapped);
    const auto tap = [&](QPoint at, QPoint to) {
        QTest::touchEvent(m_area.get(), m_screen).press(0, at, m_area.get());
        QTest::touchEvent(m_area.get(), m_screen).move(0, to, m_area.get());
        QTest::touchEvent(m_area.get(), m_screen).release(0, to, m_area.get());
    };
    tap({100, 100}, {100, 100});
    QCOMPARE(taps.size(), 0);
    tap({102, 101}, {102, 101});
    QCOMPARE(taps.size(), 1);
    tap({100, 100}, {100, 100});
    tap({100, 100}, {160, 100}); // a drag
    QCOMPARE(taps.size(), 1);
    QTest::mouseDClick(m_area.get(), Qt::LeftButton);
    QCOMPARE(taps.size(), 2);
}

PALVANT_SUITE(DesktopFrameTest)
#include "DesktopFrameTest.moc"
