#include "desktop/ErrorIndicator.h"

#include "lib/log/LogTargets.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Theme.h"

namespace palvant::desktop {

static constexpr int side = 30;
static constexpr int blink = 600;

void ErrorIndicator::show(LogPanelTarget &log) {
    static QPointer<ErrorIndicator> indicator;
    if (indicator && indicator->isOpen())
        return indicator->raise();
    indicator = new ErrorIndicator(log);
    indicator->open();
}

static bool isError(const QString &line) {
    return LogPanelTarget::levelOf(line) == "[ERROR]";
}

ErrorIndicator::ErrorIndicator(LogPanelTarget &log) {
    setFixedSize(side, side);
    m_blink.setStartValue(1.0);
    m_blink.setKeyValueAt(0.5, 0.0);
    m_blink.setEndValue(1.0);
    m_blink.setDuration(2 * blink);
    m_blink.setLoopCount(-1);
    connect(&m_blink, &QVariantAnimation::valueChanged, this, [this] { update(); });
    connect(&log, &LogPanelTarget::added, this, [this](const QString &line) {
        if (isError(line))
            showErrors(m_errors + 1);
    });
    connect(&m_press, &PressCapture::moved, this, [this](const QPointF &point) {
        const QSize room = layer()->area().size();
        const QPoint place = point.toPoint() - m_from;
        move(std::clamp(place.x(), 0, room.width() - side), std::clamp(place.y(), 0, room.height() - side));
        m_percent = {x() * 100. / room.width(), y() * 100. / room.height()};
    });
    showErrors(int(std::ranges::count_if(log.lines(), isError)));
}

void ErrorIndicator::showErrors(int errors) {
    m_errors = errors;
    setToolTip(QString::number(m_errors) + " errors");
    setAccessibleName(toolTip());
    if (m_errors > 0)
        m_blink.start();
    update();
}

void ErrorIndicator::updatePopUpPosition() {
    const QSize room = layer()->area().size();
    move(qRound(m_percent.x() * room.width() / 100), qRound(m_percent.y() * room.height() / 100));
}

void ErrorIndicator::mousePressEvent(QMouseEvent *event) {
    m_from = event->globalPosition().toPoint() - pos();
    m_press.start();
}

void ErrorIndicator::mouseDoubleClickEvent(QMouseEvent *) {
    close();
}

void ErrorIndicator::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(m_errors > 0 ? theme::danger : theme::accent);
    painter.setOpacity(m_errors > 0 ? m_blink.currentValue().toDouble() : 1);
    painter.drawEllipse(rect().adjusted(2, 2, -2, -2));
}

} // namespace palvant::desktop
