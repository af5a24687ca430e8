#include "desktop/share/ControlStrip.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ScrollableContainer.h"

#include <QBoxLayout>

namespace palvant::desktop {

ControlStrip::ControlStrip() : Panel("bar"), m_row(new QWidget) {
    setFocusPolicy(Qt::ClickFocus); // a press on a button ends what is being typed
    setAccessibleName(text("share", "controlStrip"));
    auto *row = new QHBoxLayout(m_row);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::gapSmall) / 2);
    auto *strip = new QHBoxLayout(this);
    strip->setContentsMargins(dp(theme::gapSmall), 0, dp(theme::gapSmall), 0);
    strip->addWidget(new ScrollableContainer(m_row));
}

ButtonWithIcon *ControlStrip::addButton(const QString &picture, const char *tip) {
    auto *button = new ButtonWithIcon(picture, text("share", tip));
    add(button);
    return button;
}

ToggleButtonWithIcon *ControlStrip::addToggle(const QString &picture, const char *tip) {
    auto *button = new ToggleButtonWithIcon(picture, text("share", tip));
    add(button);
    return button;
}

void ControlStrip::add(QWidget *control) {
    m_row->layout()->addWidget(control);
}

void ControlStrip::addStretch() {
    static_cast<QHBoxLayout *>(m_row->layout())->addStretch();
}

} // namespace palvant::desktop
