#include "platform/widgets/phone/ChooserActionBar.h"

#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

static constexpr int mark = 6;

ChooserActionBar::ChooserActionBar(QWidget *parent) : QWidget(parent) {
    auto *actionGroup = new QHBoxLayout(this);
    actionGroup->setContentsMargins(0, 0, 0, 0);
    actionGroup->setSpacing(0);
}

void ChooserActionBar::addButton(Button *button) {
    const int index = int(buttons.size());
    button->setStyleName("tabButton");
    button->setCheckable(true);
    button->setAutoExclusive(true);
    button->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    connect(button, &Button::clicked, this, [this, index] { setSelectedIndex(index); });
    buttons << button;
    layout()->addWidget(button);
}

void ChooserActionBar::setSelectedIndex(int index) {
    if (std::exchange(m_selectedIndex, index) == index)
        return;
    commit.mark();
    emit selectedIndexChanged(index);
}

void ChooserActionBar::showSelected() {
    m_selectedIndex = std::min(std::max(m_selectedIndex, 0), int(buttons.size()) - 1);
    if (m_selectedIndex < 0)
        return;
    buttons[m_selectedIndex]->setChecked(true);
    update();
    emit changed(m_selectedIndex);
}

void ChooserActionBar::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.fillRect(rect(), theme::surface);
    for (const Button *button : buttons) {
        if (button->isChecked())
            painter.fillRect(button->geometry().adjusted(0, button->height() - dp(mark), 0, 0),
                             theme::accent);
    }
}

} // namespace palvant
