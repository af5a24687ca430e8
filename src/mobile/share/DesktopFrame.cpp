#include "mobile/share/DesktopFrame.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QStyleHints>

#include <cmath>

namespace palvant::mobile {

static constexpr double mostZoom = 8;
static constexpr double wheelStep = 1.25; // for each notch

DesktopFrame::DesktopFrame(QWidget *picture, QWidget *parent) : QWidget(parent), m_picture(picture) {
    picture->setParent(this);
    picture->setAttribute(Qt::WA_TransparentForMouseEvents);
    setAttribute(Qt::WA_AcceptTouchEvents);
}

void DesktopFrame::setPictureSize(QSize pixels) {
    if (std::exchange(m_size, pixels) != pixels)
        setFitted(m_isFitted);
}

void DesktopFrame::setFitted(bool fitted) {
    m_isFitted = fitted;
    m_zoom = fitted ? fittingZoom() : 1;
    m_corner = QPointF(width() - m_size.width() * m_zoom / devicePixelRatioF(),
                       height() - m_size.height() * m_zoom / devicePixelRatioF()) /
               2;
    place();
}

double DesktopFrame::fittingZoom() const {
    if (m_size.isEmpty())
        return 1;
    const QSizeF room = QSizeF(size()) * devicePixelRatioF();
    return std::min(room.width() / m_size.width(), room.height() / m_size.height());
}

// What lay at the one place lies at the other one then.
void DesktopFrame::zoomTo(double zoom, QPointF from, QPointF to) {
    const double least = std::min(fittingZoom(), 1.);
    zoom = std::clamp(zoom, least, std::max(mostZoom, fittingZoom()));
    m_corner = to + (m_corner - from) * (zoom / m_zoom);
    m_zoom = zoom;
    m_isFitted = false;
    place();
}

void DesktopFrame::moveBy(QPointF distance) {
    m_corner += distance;
    place();
}

// In the middle where there is room left, and else without any.
void DesktopFrame::place() {
    const QSizeF shown = QSizeF(m_size) * m_zoom / devicePixelRatioF();
    const auto within = [](double corner, double length, double room) {
        return length <= room ? (room - length) / 2 : std::clamp(corner, room - length, 0.);
    };
    m_corner = {within(m_corner.x(), shown.width(), width()), within(m_corner.y(), shown.height(), height())};
    m_picture->setGeometry(
        QRect(m_corner.toPoint(), QSize(int(std::lround(shown.width())), int(std::lround(shown.height())))));
}

void DesktopFrame::resizeEvent(QResizeEvent *) {
    if (m_isFitted)
        setFitted(true);
    else
        place();
}

// --- Fingers and the mouse

bool DesktopFrame::event(QEvent *event) {
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
        takeTouch(static_cast<const QTouchEvent &>(*event));
        return true;
    case QEvent::MouseButtonPress:
        m_last = static_cast<QMouseEvent *>(event)->position();
        return true;
    case QEvent::MouseMove: {
        const QPointF now = static_cast<QMouseEvent *>(event)->position();
        moveBy(now - std::exchange(m_last, now));
        return true;
    }
    case QEvent::MouseButtonDblClick:
        emit doubleTapped();
        return true;
    case QEvent::Wheel: {
        const auto &wheel = static_cast<QWheelEvent &>(*event);
        zoomTo(m_zoom * std::pow(wheelStep, wheel.angleDelta().y() / 120.), wheel.position(),
               wheel.position());
        return true;
    }
    default:
        return QWidget::event(event);
    }
}

void DesktopFrame::takeTouch(const QTouchEvent &event) {
    const QList<QEventPoint> &fingers = event.points();
    const QEventPoint &first = fingers.first();
    const int slack = QGuiApplication::styleHints()->startDragDistance();
    if (event.type() == QEvent::TouchBegin)
        m_isTap = true;
    m_isTap &= fingers.size() == 1 && (first.position() - first.pressPosition()).manhattanLength() < slack;
    if (event.type() == QEvent::TouchEnd && m_isTap)
        return tap(first.position());
    const QEventPoint &second = fingers.last(); // or the same one
    const auto isMoving = [](const QEventPoint &finger) {
        return finger.state() == QEventPoint::Updated || finger.state() == QEventPoint::Stationary;
    };
    if (m_isTap || !isMoving(first) || !isMoving(second))
        return;
    const QPointF middle = (first.position() + second.position()) / 2;
    const QPointF before = (first.lastPosition() + second.lastPosition()) / 2;
    const double span = QLineF(first.lastPosition(), second.lastPosition()).length();
    if (span > 0)
        zoomTo(m_zoom * QLineF(first.position(), second.position()).length() / span, before, middle);
    else
        moveBy(middle - before);
}

void DesktopFrame::tap(QPointF place) {
    const bool isSecond = m_sinceTap.isValid() &&
                          m_sinceTap.elapsed() < QGuiApplication::styleHints()->mouseDoubleClickInterval() &&
                          (place - m_tap).manhattanLength() < dp(theme::touch);
    m_tap = place;
    if (isSecond) {
        m_sinceTap.invalidate();
        emit doubleTapped();
    } else {
        m_sinceTap.start();
    }
}

} // namespace palvant::mobile
