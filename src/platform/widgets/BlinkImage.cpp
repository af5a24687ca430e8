#include "platform/widgets/BlinkImage.h"

#include "platform/device/Device.h"

namespace palvant {

static constexpr int fade = 600;

BlinkImage::BlinkImage(const QString &styleName, QWidget *parent)
    : ImageEX(styleName, parent), blinkEffect(new QVariantAnimation(this)) {
    blinkEffect->setKeyValues({{0, 1.0}, {0.5, 0.0}, {1, 1.0}});
    blinkEffect->setDuration(2 * fade);
    blinkEffect->setLoopCount(-1);
    connect(blinkEffect, &QVariantAnimation::valueChanged, this,
            [this](const QVariant &value) { setOpacity(value.toDouble()); });
    whenCreated(this, [this] {
        creationComplete = true;
        commit.mark();
    });
}

void BlinkImage::setAnimate(bool animate) {
    if (std::exchange(m_animate, animate) == animate)
        return;
    animateChange = true;
    commit.mark();
    emit animateChanged(animate);
}

void BlinkImage::apply() {
    if (!creationComplete || !std::exchange(animateChange, false))
        return;
    blinkEffect->stop();
    setOpacity(1);
    if (m_animate && !Device::instance().wantsLessMotion())
        blinkEffect->start();
}

} // namespace palvant
