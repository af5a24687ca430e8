#include "platform/widgets/Shade.h"

#include "platform/widgets/Theme.h"

namespace palvant {

static void run(QVariantAnimation &strength, double from, double to) {
    strength.stop();
    strength.setStartValue(from);
    strength.setEndValue(to);
    strength.setDuration(theme::quick);
    strength.start();
}

Shade::Shade(QWidget *window) : QWidget(window), m_strength(this) {
    setAttribute(Qt::WA_NoMousePropagation);
    setGeometry(window->rect());
    connect(&m_strength, &QVariantAnimation::valueChanged, this, qOverload<>(&QWidget::update));
    run(m_strength, 0, 1);
}

void Shade::setDark(bool isDark) {
    if (m_strength.endValue().toBool() != isDark)
        run(m_strength, m_strength.currentValue().toDouble(), isDark);
}

void Shade::fadeOut() {
    // The click that closed the pop-up may still be under way. It has to end here, not in what lies below.
    QMetaObject::invokeMethod(
        this, [this] { setAttribute(Qt::WA_TransparentForMouseEvents); }, Qt::QueuedConnection);
    run(m_strength, m_strength.currentValue().toDouble(), 0);
    connect(&m_strength, &QVariantAnimation::finished, this, &QObject::deleteLater);
}

bool Shade::event(QEvent *event) {
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::Wheel:
    case QEvent::ContextMenu:
        event->accept();
        return true;
    default:
        return QWidget::event(event);
    }
}

void Shade::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setOpacity(m_strength.currentValue().toDouble());
    painter.fillRect(rect(), theme::shade);
}

Afterimage::Afterimage(QWidget *widget, const QPoint &movesBy)
    : QWidget(widget->parentWidget()), m_picture(widget->grab()), m_strength(this) {
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setGeometry(widget->geometry());
    stackUnder(widget);
    connect(&m_strength, &QVariantAnimation::valueChanged, this, [this, from = pos(), movesBy] {
        move(from + movesBy * (1 - m_strength.currentValue().toDouble()));
        update();
    });
    connect(&m_strength, &QVariantAnimation::finished, this, [this] {
        emit gone();
        deleteLater();
    });
    run(m_strength, 1, 0);
    show();
}

void Afterimage::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setOpacity(m_strength.currentValue().toDouble());
    painter.drawPixmap(0, 0, m_picture);
}

} // namespace palvant
