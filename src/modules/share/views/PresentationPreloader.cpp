#include "modules/share/views/PresentationPreloader.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/WaitingBar.h"

#include <QBoxLayout>

#include <cmath>

namespace palvant::share {

static constexpr int progressWidth = 320;

PresentationPreloader::PresentationPreloader(QWidget *parent)
    : QWidget(parent), infoTextField(new Label("muted")), m_waiting(new WaitingBar) {
    setFixedWidth(dp(progressWidth));
    infoTextField->setAlignment(Qt::AlignCenter);
    QSizePolicy policy = m_waiting->sizePolicy();
    policy.setRetainSizeWhenHidden(true);
    m_waiting->setSizePolicy(policy);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(infoTextField);
    column->addWidget(m_waiting);
    setProgressBar(0);
}

void PresentationPreloader::setProgressBar(double fraction) {
    m_fraction = fraction;
    const bool isKnown = std::isfinite(fraction);
    infoTextField->setText(isKnown ? QString::number(int(fraction * 100)) + '%' : text("controls", "label"));
    m_waiting->setVisible(!isKnown);
    update();
}

void PresentationPreloader::paintEvent(QPaintEvent *) {
    if (!std::isfinite(m_fraction))
        return;
    QPainter painter(this);
    QRectF bar = m_waiting->geometry();
    paintPanel(painter, bar, theme::raised, theme::gapSmall / 2);
    bar.setWidth(bar.width() * std::min(m_fraction, 1.));
    paintPanel(painter, bar, theme::accent, theme::gapSmall / 2);
}

} // namespace palvant::share
