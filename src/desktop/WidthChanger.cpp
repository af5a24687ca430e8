#include "desktop/WidthChanger.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant::desktop {

static constexpr int thick = 12, gripHeight = 60, gripWidth = 4, step = 40;

WidthChanger::WidthChanger(QWidget *container, int leastWidth, int greatestWidth)
    : m_container(container), m_leastWidth(leastWidth), m_greatestWidth(greatestWidth) {
    setFixedWidth(dp(thick));
    setCursor(Qt::SizeHorCursor);
    setFocusPolicy(Qt::TabFocus);
    setAccessibleName(text("resources", "labelWidth"));
    connect(&m_press, &PressCapture::moved, this,
            [this](const QPointF &point) { drawLine(widthFor(point)); });
    connect(&m_press, &PressCapture::released, this, [this](const QPointF &point) {
        delete m_line;
        m_container->setFixedWidth(widthFor(point));
    });
    connect(&m_press, &PressCapture::lost, this, [this] { delete m_line; });
}

bool WidthChanger::isAtLeft() const {
    return x() < m_container->width() / 2;
}

// If leastWidth is larger than greatestWidth, leastWidth counts.
int WidthChanger::widthFor(const QPointF &globalPoint) const {
    const int x = m_container->mapFromGlobal(globalPoint.toPoint()).x();
    return std::max(m_leastWidth, std::min(m_greatestWidth, isAtLeft() ? m_container->width() - x : x));
}

void WidthChanger::drawLine(int width) {
    const QPoint top =
        m_container->mapTo(window(), QPoint(isAtLeft() ? m_container->width() - width : width, 0));
    m_line->setGeometry(top.x(), top.y(), dp(theme::line), m_container->height());
}

void WidthChanger::mousePressEvent(QMouseEvent *event) {
    if (event->button() != Qt::LeftButton)
        return;
    m_line = new QWidget(window());
    QPalette palette;
    palette.setColor(QPalette::Window, theme::accent);
    m_line->setPalette(palette);
    m_line->setAutoFillBackground(true);
    drawLine(widthFor(event->globalPosition()));
    m_line->show();
    m_press.start();
}

void WidthChanger::keyPressEvent(QKeyEvent *event) {
    const int by = event->key() == Qt::Key_Left ? -dp(step) : event->key() == Qt::Key_Right ? dp(step) : 0;
    if (by)
        m_container->setFixedWidth(
            std::clamp(m_container->width() + (isAtLeft() ? -by : by), m_leastWidth, m_greatestWidth));
    else
        QWidget::keyPressEvent(event);
}

void WidthChanger::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    QStyleOption option;
    option.initFrom(this);
    const bool isActive = showsKeyboardFocus(option) || m_press.isActive();
    QRectF grip(0, 0, dp(gripWidth), dp(gripHeight));
    grip.moveCenter(QRectF(rect()).center());
    paintPanel(painter, grip, isActive ? theme::accent : theme::outline, gripWidth / 2);
}

} // namespace palvant::desktop
