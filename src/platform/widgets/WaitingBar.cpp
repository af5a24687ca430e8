#include "platform/widgets/WaitingBar.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant {

static constexpr int duration = 1600;
static constexpr double part = 0.25;

WaitingBar::WaitingBar(QWidget *parent) : QWidget(parent) {
    setFixedHeight(dp(theme::gapSmall));
    m_place.setKeyValues({{0, 0.0}, {0.5, 1.0}, {1, 0.0}});
    m_place.setDuration(duration);
    m_place.setLoopCount(-1);
    m_place.setEasingCurve(QEasingCurve::InOutSine);
    connect(&m_place, &QVariantAnimation::valueChanged, this, qOverload<>(&QWidget::update));
}

void WaitingBar::showEvent(QShowEvent *) {
    m_place.start();
}

void WaitingBar::hideEvent(QHideEvent *) {
    m_place.stop();
}

void WaitingBar::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    const double lit = width() * part;
    paintPanel(painter, rect(), theme::raised, theme::gapSmall / 2);
    paintPanel(painter, {m_place.currentValue().toDouble() * (width() - lit), 0, lit, double(height())},
               theme::accent, theme::gapSmall / 2);
}

} // namespace palvant
