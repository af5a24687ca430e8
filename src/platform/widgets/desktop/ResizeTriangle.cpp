#include "platform/widgets/desktop/ResizeTriangle.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

static constexpr int side = 28;

ResizeTriangle::ResizeTriangle(QWidget *resizableObject)
    : QWidget(resizableObject), m_object(resizableObject) {
    setCursor(Qt::SizeFDiagCursor);
    resize(dp(side), dp(side));
    place();
    hide();
    m_object->installEventFilter(this);
    connect(&m_press, &PressCapture::moved, this, [this](const QPointF &point) {
        const QWidget *const area = globalArea ? globalArea.data() : m_object->window();
        const QPoint corner = area->mapFromGlobal(m_object->mapToGlobal(QPoint()));
        const QSize room(area->width() - corner.x(), area->height() - corner.y());
        const QPoint by = (point - m_from).toPoint();
        const QSize wanted = m_size + QSize(by.x(), by.y());
        m_object->resize(wanted.expandedTo(m_object->minimumSize())
                             .expandedTo(m_object->minimumSizeHint())
                             .boundedTo(room));
    });
    connect(&m_press, &PressCapture::released, this, &ResizeTriangle::endResize);
    connect(&m_press, &PressCapture::lost, this, &ResizeTriangle::endResize);
}

void ResizeTriangle::endResize() {
    setVisible(m_object->underMouse());
    emit stopCustomResize();
}

void ResizeTriangle::place() {
    move(m_object->width() - width(), m_object->height() - height());
    raise();
}

void ResizeTriangle::mousePressEvent(QMouseEvent *event) {
    emit startCustomResize();
    m_size = m_object->size();
    m_from = event->globalPosition();
    m_press.start();
}

bool ResizeTriangle::eventFilter(QObject *, QEvent *event) {
    if (event->type() == QEvent::Resize || event->type() == QEvent::Show)
        place();
    if (event->type() == QEvent::Enter || event->type() == QEvent::Leave)
        setVisible(event->type() == QEvent::Enter || m_press.isActive());
    return false;
}

void ResizeTriangle::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(theme::outline, dp(3), Qt::SolidLine, Qt::RoundCap));
    const double end = width() - dp(8);
    for (const int length : {6, 14})
        painter.drawLine(QPointF(end, end - dp(length)), QPointF(end - dp(length), end));
}

} // namespace palvant
