#include "platform/widgets/phone/ViewMenu.h"

#include "platform/widgets/Button.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

static constexpr int columns = 5;
static constexpr int panelHeight = 200;
static constexpr int gap = 4;

ViewMenu::ViewMenu(const QList<QAction *> &actions) {
    auto *grid = new QGridLayout(this);
    grid->setContentsMargins(0, dp(theme::line + gap), 0, dp(gap));
    grid->setSpacing(dp(gap));
    int count = 0;
    for (QAction *action : actions) {
        if (!action->isVisible() || action->isSeparator())
            continue;
        auto *item = new Button("borderlessButton", action->text());
        item->setPicture(action->data().toString());
        item->setAccessibleName(action->text());
        item->setEnabled(action->isEnabled());
        item->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
        connect(item, &QAbstractButton::clicked, action, [this, action] {
            close();
            action->trigger();
        });
        grid->addWidget(item, count / columns, count % columns);
        ++count;
    }
    setAttribute(Qt::WA_Resized); // updatePopUpPosition() gives the menu its size
    connect(this, &PopUp::pressedOutside, this, [this] { close(); });
}

void ViewMenu::open(QWidget *owner, bool modal) {
    PopUp::open(owner, modal);
    focusNextPrevChild(true);
}

void ViewMenu::updatePopUpPosition() {
    const QRect area = layer()->area();
    const int tall = std::max(dp(panelHeight), sizeHint().height());
    setEntrance({0, tall});
    setGeometry(area.left(), area.bottom() + 1 - tall, area.width(), tall);
}

void ViewMenu::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.fillRect(rect(), theme::surface);
    painter.fillRect(0, 0, width(), dp(theme::line), theme::divider);
}

} // namespace palvant
