#include "mobile/SlidingBar.h"

#include "platform/widgets/Theme.h"

namespace palvant::mobile {

SlidingBar::SlidingBar(QWidget *content, Qt::Edge edge, QWidget *parent)
    : QWidget(parent), m_content(content), m_edge(edge) {
    content->setParent(this);
    setFixedHeight(content->sizeHint().height());
    m_shown.setStartValue(0.0);
    m_shown.setEndValue(1.0);
    m_shown.setDuration(theme::slide);
    m_shown.setEasingCurve(QEasingCurve::InOutQuad);
    connect(&m_shown, &QVariantAnimation::valueChanged, this, [this](const QVariant &part) {
        setFixedHeight(qRound(part.toDouble() * m_content->sizeHint().height()));
        m_content->setEnabled(height() > 0); // the keyboard must not get into a hidden bar
        emit slid();
    });
}

void SlidingBar::setShown(bool isShown, bool atOnce) {
    const auto direction = isShown ? QVariantAnimation::Forward : QVariantAnimation::Backward;
    if (m_shown.direction() != direction) {
        m_shown.setDirection(direction);
        m_shown.start();
    }
    if (atOnce)
        m_shown.setCurrentTime(isShown ? m_shown.duration() : 0);
}

void SlidingBar::hold(bool isHeld) {
    if (m_shown.state() != QVariantAnimation::Stopped)
        m_shown.setPaused(isHeld);
}

int SlidingBar::hiddenHeight() const {
    return m_content->sizeHint().height() - height();
}

void SlidingBar::resizeEvent(QResizeEvent *) {
    const int tall = m_content->sizeHint().height();
    m_content->setGeometry(0, m_edge == Qt::TopEdge ? height() - tall : 0, width(), tall);
}

} // namespace palvant::mobile
