#pragma once

#include "platform/widgets/CommitPass.h"
#include "platform/widgets/ImageEX.h"

namespace palvant {

// An image that fades out and in for as long as `animate` is set.
class BlinkImage : public ImageEX {
    Q_OBJECT

public:
    explicit BlinkImage(const QString &styleName = {}, QWidget *parent = nullptr);

    bool animate() const { return m_animate; }
    void setAnimate(bool animate);

signals:
    void animateChanged(bool animate);

private:
    void apply();

    QVariantAnimation *blinkEffect;
    bool m_animate = false;
    bool animateChange = false;
    bool creationComplete = false;
    CommitPass commit{this, [this] { apply(); }};
};

} // namespace palvant
