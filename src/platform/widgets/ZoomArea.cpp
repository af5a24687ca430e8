#include "platform/widgets/ZoomArea.h"

#include "platform/device/Device.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

namespace {

constexpr double least = 0.1, greatest = 10;
constexpr double enlarged = 4; // so many times as large as the window, any page can be seen

// Milliseconds.
constexpr int doubleTap = 350; // from the end of the first tap
constexpr int swipe = 700;
constexpr int rest = 60; // if the finger stood still for so long before it left, the page doesn't glide on
constexpr int fling = 500;

constexpr double resistance = 3;

// Design pixels.
constexpr int stays = 20;
constexpr int tapsApart = 80;
constexpr int swipeLength = 100;

constexpr double wheelStep = 1.0016; // by an eighth of a degree
constexpr int notch = 160;           // of the wheel, in design pixels

bool isMouse() {
    return theme::density() == theme::Density::Mouse;
}

} // namespace

ZoomArea::ZoomArea(QWidget *parent) : QWidget(parent) {
    setAttribute(Qt::WA_AcceptTouchEvents);
    m_glide.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_glide, &QVariantAnimation::valueChanged, this,
            [this](const QVariant &place) { setPlace(place.toRectF()); });
    if (!isMouse())
        return;
    for (QScrollBar *&bar : m_bars) {
        bar = new QScrollBar(&bar == m_bars ? Qt::Horizontal : Qt::Vertical, this);
        bar->hide();
        connect(bar, &QScrollBar::valueChanged, this, [this] {
            m_glide.stop();
            setPlace(settled({QPointF(-m_bars[0]->value(), -m_bars[1]->value()), m_place.size()}));
        });
    }
}

void ZoomArea::setPageSize(const QSizeF &size) {
    const QSizeF before = std::exchange(m_page, size);
    if (before == size)
        return;
    m_glide.stop();
    const bool keepsPercent = m_greatestPercent > 0 && !m_place.isEmpty() && !isWhole() && !m_fitsWidth;
    const bool fitsWidth = m_fitsWidth;
    setPlace(keepsPercent ? settled({m_place.topLeft(), size * m_place.width() / before.width()})
                          : scaled(1));
    if (fitsWidth)
        fitWidth();
}

QRectF ZoomArea::scaled(double scale) const {
    if (m_page.isEmpty() || this->size().isEmpty())
        return {};
    QSizeF size = m_page.scaled(this->size(), Qt::KeepAspectRatio);
    if (const QSizeF own = m_page / devicePixelRatioF(); !m_isEnlarging && own.width() < size.width())
        size = own;
    size *= scale;
    return {QPointF(width() - size.width(), height() - size.height()) / 2, size};
}

void ZoomArea::setScale(double scale) {
    m_glide.stop();
    setPlace(settled(scaledAround(scale, rect().toRectF().center())));
}

void ZoomArea::fitWidth() {
    m_glide.stop();
    const double factor = m_place.isEmpty() ? 1 : width() / m_place.width();
    setPlace(settled({m_place.topLeft() * factor, m_place.size() * factor}));
    m_fitsWidth = true;
}

double ZoomArea::percent() const {
    return m_place.isEmpty() ? 100 : 100 * m_place.width() / m_page.width();
}

void ZoomArea::setPercent(double percent) {
    setScale(m_scale * percent / this->percent());
}

void ZoomArea::setLimits(double leastPercent, double greatestPercent) {
    m_leastPercent = leastPercent;
    m_greatestPercent = greatestPercent;
}

// If the scale is beyond the limits already, it can come back step by step. Slides are small pages, and
// beyond the limits as soon as they fill the window. They can still be enlarged.
double ZoomArea::allowed(double scale) const {
    if (m_greatestPercent <= 0)
        return std::clamp(scale, least, greatest);
    const double onePercent = m_scale / percent();
    return std::clamp(scale, std::min(m_scale, m_leastPercent * onePercent),
                      std::max({m_scale, m_greatestPercent * onePercent, enlarged}));
}

void ZoomArea::setHand(bool hasHand) {
    m_hasHand = hasHand;
    setCursor(hasHand ? Qt::OpenHandCursor : Qt::ArrowCursor);
}

void ZoomArea::scrollBy(const QPointF &way) {
    m_glide.stop();
    setPlace(settled(m_place.translated(-way)));
}

void ZoomArea::scrollToStart() {
    scrollBy(m_place.topLeft());
}

bool ZoomArea::isWhole() const {
    return std::abs(m_scale - 1) < 0.001;
}

double ZoomArea::naturalScale() const {
    return m_place.isEmpty() ? 1 : m_page.width() / devicePixelRatioF() / scaled(1).width();
}

void ZoomArea::zoomTo(double scale, const QPointF &point) {
    glideTo(settled(scaledAround(allowed(scale), point)), theme::slide);
}

QRectF ZoomArea::scaledAround(double scale, const QPointF &around) const {
    const double factor = scale / m_scale;
    return {around + (m_place.topLeft() - around) * factor, m_place.size() * factor};
}

QRectF ZoomArea::settled(QRectF place) const {
    const auto along = [](double from, double length, double room) {
        return length <= room ? (room - length) / 2 : std::clamp(from, room - length, 0.);
    };
    place.moveTo(along(place.x(), place.width(), width()), along(place.y(), place.height(), height()));
    return place;
}

void ZoomArea::setPlace(const QRectF &place) {
    m_place = place;
    m_scale = place.isEmpty() ? 1 : place.width() / scaled(1).width();
    m_fitsWidth = m_fitsWidth && std::abs(place.width() - width()) < 1;
    showBars();
    emit placed();
}

void ZoomArea::showBars() {
    if (!m_bars[0])
        return;
    const int thick = style()->pixelMetric(QStyle::PM_ScrollBarExtent);
    m_bars[0]->setGeometry(0, height() - thick, width() - thick, thick);
    m_bars[1]->setGeometry(width() - thick, 0, thick, height() - thick);
    for (QScrollBar *bar : m_bars) {
        const bool isAcross = bar == m_bars[0];
        const int room = isAcross ? width() : height();
        const QSignalBlocker blocker(bar);
        bar->setPageStep(room);
        bar->setRange(0, int(isAcross ? m_place.width() : m_place.height()) - room);
        bar->setValue(-qRound(isAcross ? m_place.x() : m_place.y()));
        bar->setVisible(bar->maximum() > 0);
        bar->raise();
    }
}

void ZoomArea::glideTo(const QRectF &place, int milliseconds) {
    m_glide.stop();
    if (place == m_place)
        return;
    if (Device::instance().wantsLessMotion())
        return setPlace(place);
    m_glide.setStartValue(m_place);
    m_glide.setEndValue(place);
    m_glide.setDuration(milliseconds);
    m_glide.start();
}

// A page that fits whole still fits afterwards. A zoomed page stays where it is on the screen.
void ZoomArea::resizeEvent(QResizeEvent *) {
    const QPoint origin = mapTo(window(), QPoint());
    const QPoint shift = std::exchange(m_origin, origin) - origin;
    const QRectF whole = scaled(1);
    const bool wasSmaller = m_scale < 1 && m_greatestPercent <= 0;
    m_glide.stop();
    if (m_fitsWidth)
        fitWidth();
    else if (isWhole() || (wasSmaller && m_place.width() > whole.width()))
        setPlace(whole);
    else
        setPlace(settled(m_place.translated(shift)));
}

// --- Fingers

bool ZoomArea::event(QEvent *event) {
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
        return touch(static_cast<QTouchEvent *>(event));
    case QEvent::NativeGesture: {
        const auto *gesture = static_cast<QNativeGestureEvent *>(event);
        if (m_isFixed || gesture->gestureType() != Qt::ZoomNativeGesture)
            return false;
        m_glide.stop();
        setPlace(settled(scaledAround(allowed(m_scale * (1 + gesture->value())), gesture->position())));
        emit zoomed();
        return true;
    }
    default:
        return QWidget::event(event);
    }
}

bool ZoomArea::touch(QTouchEvent *event) {
    event->accept();
    Grip grip;
    std::vector<QPointF> points;
    for (const QEventPoint &point : event->points()) {
        if (point.state() != QEventPoint::Released)
            points.push_back(mapFromGlobal(point.globalPosition()));
    }
    grip.fingers = int(points.size());
    for (const QPointF &point : points)
        grip.middle += point / grip.fingers;
    for (const QPointF &point : points)
        grip.spread += QLineF(grip.middle, point).length() / grip.fingers;
    if (grip.fingers == 0)
        letGo();
    else if (grip.fingers != m_grip.fingers)
        hold(grip);
    else
        follow(grip);
    return true;
}

void ZoomArea::hold(const Grip &grip) {
    if (m_isFixed)
        return;
    m_glide.stop();
    if (m_grip.fingers == 0) {
        m_start = grip.middle;
        m_sinceStart.start();
        m_isTap = true;
        m_isSecondTap = m_sinceTap.isValid() && m_sinceTap.elapsed() < doubleTap &&
                        QLineF(m_lastTap, m_start).length() < dp(tapsApart);
    }
    m_isTap = m_isTap && grip.fingers == 1;
    m_free = m_place;
    if (grip.fingers == 1)
        m_free.translate((m_place.topLeft() - settled(m_place).topLeft()) * (resistance - 1));
    m_grip = grip;
    m_speed = {};
    m_sinceMove.start();
}

// Two fingers move the page freely. One finger that pulls it beyond its edge moves it only a third as far.
void ZoomArea::follow(const Grip &grip) {
    if (m_isTap && QLineF(m_start, grip.middle).length() < dp(stays))
        return;
    const Grip before = std::exchange(m_grip, grip);
    if (std::exchange(m_isTap, false))
        return;
    const QPointF way = grip.middle - before.middle;
    if (grip.fingers > 1 && before.spread > 0)
        m_free = scaledAround(allowed(m_scale * grip.spread / before.spread), before.middle);
    m_free.translate(way);
    m_speed = (m_speed + way / std::max<double>(1, double(m_sinceMove.restart()))) / 2;
    const QPointF toEdge = settled(m_free).topLeft() - m_free.topLeft();
    const double heavy = isMouse() ? 1 : 1 - 1 / resistance;
    setPlace(grip.fingers > 1 ? m_free : m_free.translated(toEdge * heavy));
    if (grip.fingers > 1)
        emit zoomed();
}

void ZoomArea::letGo() {
    const Grip grip = std::exchange(m_grip, {});
    if (grip.fingers == 0)
        return;
    const QPointF way = grip.middle - m_start;
    const bool isSideways = std::abs(way.x()) > std::max<double>(dp(swipeLength), 2 * std::abs(way.y()));
    const bool isSwipe = grip.fingers == 1 && m_scale < 1.001 && isSideways && m_sinceStart.elapsed() < swipe;
    const bool isThrown =
        grip.fingers == 1 && !m_isTap && !isSwipe && !isMouse() && m_sinceMove.elapsed() < rest;
    const QPointF throwing = isThrown ? m_speed * fling / 3 : QPointF();
    glideTo(settled(m_place.translated(throwing)), isThrown ? fling : theme::slide);
    if (isSwipe)
        emit swiped(way.x() < 0 ? 1 : -1);
    else if (m_isTap)
        tapped(grip.middle);
}

void ZoomArea::tapped(const QPointF &point) {
    m_lastTap = point;
    m_sinceTap.start();
    if (!m_isSecondTap)
        return;
    m_sinceTap.invalidate();
    emit doubleTapped(point);
}

// --- The mouse

void ZoomArea::mousePressEvent(QMouseEvent *event) {
    if (event->button() == Qt::LeftButton && m_hasHand)
        hold({event->position(), 0, 1});
}

void ZoomArea::mouseMoveEvent(QMouseEvent *event) {
    if (m_grip.fingers == 1)
        follow({event->position(), 0, 1});
}

void ZoomArea::mouseReleaseEvent(QMouseEvent *event) {
    if (event->button() == Qt::LeftButton)
        letGo();
}

// Two fingers on a touch pad come here as wheel events with pixels. They scroll the page.
void ZoomArea::wheelEvent(QWheelEvent *event) {
    event->accept();
    if (m_isFixed)
        return;
    const bool isControl = event->modifiers() & Qt::ControlModifier;
    const QPointF way =
        event->pixelDelta().isNull() ? event->angleDelta() * dp(notch) / 120 : event->pixelDelta();
    if (!isControl && (isMouse() || !event->pixelDelta().isNull()))
        return scrollBy(-(event->modifiers() & Qt::ShiftModifier && way.x() == 0 ? way.transposed() : way));
    m_glide.stop();
    setPlace(settled(
        scaledAround(allowed(m_scale * std::pow(wheelStep, event->angleDelta().y())), event->position())));
    emit zoomed();
}

} // namespace palvant
