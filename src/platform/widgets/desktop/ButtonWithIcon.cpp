#include "platform/widgets/desktop/ButtonWithIcon.h"

#include "platform/widgets/desktop/PlainTip.h"

namespace palvant {

ButtonWithIcon::ButtonWithIcon(const QString &picture, const QString &tip, QWidget *parent,
                               const QString &styleName)
    : Button(styleName, {}, parent) {
    setPicture(picture);
    setTip(tip);
    setFocusPolicy(Qt::TabFocus);
    // A press on a disabled button must not reach what lies behind it.
    setAttribute(Qt::WA_NoMousePropagation);
}

void ButtonWithIcon::setTip(const QString &tip) {
    setToolTip(plainTip(tip));
    setAccessibleName(tip);
}

ToggleButtonWithIcon::ToggleButtonWithIcon(const QString &picture, const QString &tip, QWidget *parent)
    : ButtonWithIcon(picture, tip, parent) {
    setCheckable(true);
}

void ToggleButtonWithIcon::setPictures(const QString &off, const QString &on) {
    const auto show = [this, off, on] { setPicture(isChecked() ? on : off); };
    connect(this, &QAbstractButton::toggled, this, show);
    show();
}

} // namespace palvant
