#include "platform/widgets/ZoomArea.h"

#include "platform/device/Device.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

namespace {

constexpr double least = 0.1, greatest = 10;

// Milliseconds.
constexpr int doubleTap = 350; // from the end of the first tap
constexpr int swipe = 700;
constexpr int rest = 60; // a finger that has stopped for so long throws nothing
constexpr int fling = 500;

constexpr double resistance = 3;

// Design pixels.
constexpr int stays = 20;
constexpr int tapsApart = 80;
constexpr int swipeLength = 100;

constexpr double wheelStep = 1.0016; // by an eighth of a degree

} // namespace

ZoomArea::ZoomArea(QWidget *parent) : QWidget(parent) {
    setAttribute(Qt::WA_AcceptTouchEvents);
    m_glide.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_glide, &QVariantAnimation::valueChanged, this,
            [this](const QVariant &place) { setPlace(place.toRectF()); });
}

void ZoomArea::setPageSize(const QSizeF &size) {
    if (std::exchange(m_page, size) == size)
        return;
    m_glide.stop();
    setPlace(scaled(1));
}

QRectF ZoomArea::scaled(double scale) const {
    if (m_page.isEmpty() || this->size().isEmpty())
        return {};
    const QSizeF size = m_page.scaled(this->size(), Qt::KeepAspectRatio) * scale;
    return {QPointF(width() - size.width(), height() - size.height()) / 2, size};
}

void ZoomArea::setScale(double scale) {
    m_glide.stop();
    setPlace(settled(zoomed(scale, rect().toRectF().center())));
}

bool ZoomArea::isWhole() const {
    return std::abs(m_scale - 1) < 0.001;
}

double ZoomArea::naturalScale() const {
    return m_place.isEmpty() ? 1 : m_page.width() / devicePixelRatioF() / scaled(1).width();
}

void ZoomArea::zoomTo(double scale, const QPointF &point) {
    glideTo(settled(zoomed(scale, point)), theme::slide);
}

QRectF ZoomArea::zoomed(double scale, const QPointF &around) const {
    const double factor = std::clamp(scale, least, greatest) / m_scale;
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
    emit placed();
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

// What is looked at closely stays where it is on the screen.
void ZoomArea::resizeEvent(QResizeEvent *) {
    const QPoint origin = mapTo(window(), QPoint());
    const QPoint shift = std::exchange(m_origin, origin) - origin;
    m_glide.stop();
    setPlace(isWhole() ? scaled(1) : settled(m_place.translated(shift)));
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
        if (gesture->gestureType() != Qt::ZoomNativeGesture)
            return false;
        m_glide.stop();
        setPlace(settled(zoomed(m_scale * (1 + gesture->value()), gesture->position())));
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

// Two fingers have the page to themselves. For one, it is heavy where there is nothing more to see.
void ZoomArea::follow(const Grip &grip) {
    if (m_isTap && QLineF(m_start, grip.middle).length() < dp(stays))
        return;
    const Grip before = std::exchange(m_grip, grip);
    if (std::exchange(m_isTap, false))
        return;
    const QPointF way = grip.middle - before.middle;
    if (grip.fingers > 1 && before.spread > 0)
        m_free = zoomed(m_scale * grip.spread / before.spread, before.middle);
    m_free.translate(way);
    m_speed = (m_speed + way / std::max<double>(1, double(m_sinceMove.restart()))) / 2;
    const QPointF toEdge = settled(m_free).topLeft() - m_free.topLeft();
    setPlace(grip.fingers > 1 ? m_free : m_free.translated(toEdge * (1 - 1 / resistance)));
}

void ZoomArea::letGo() {
    const Grip grip = std::exchange(m_grip, {});
    if (grip.fingers == 0)
        return;
    const QPointF way = grip.middle - m_start;
    const bool isSideways = std::abs(way.x()) > std::max<double>(dp(swipeLength), 2 * std::abs(way.y()));
    const bool isSwipe = grip.fingers == 1 && m_scale < 1.001 && isSideways && m_sinceStart.elapsed() < swipe;
    const bool isThrown = grip.fingers == 1 && !m_isTap && !isSwipe && m_sinceMove.elapsed() < rest;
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
    if (event->button() == Qt::LeftButton)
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

void ZoomArea::wheelEvent(QWheelEvent *event) {
    m_glide.stop();
    // Two fingers on a touch pad move the page, as they do elsewhere.
    const bool moves = !event->pixelDelta().isNull() && !(event->modifiers() & Qt::ControlModifier);
    setPlace(
        settled(moves ? m_place.translated(event->pixelDelta())
                      : zoomed(m_scale * std::pow(wheelStep, event->angleDelta().y()), event->position())));
    event->accept();
}

} // namespace palvant
