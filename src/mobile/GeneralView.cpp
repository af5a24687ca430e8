#include "mobile/GeneralView.h"

#include "core/events/MobileEvent.h"
#include "lib/containers/ViewStackEX.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/texts/Resource.h"
#include "mobile/MobileManager.h"
#include "mobile/SettingsButtonGroup.h"
#include "mobile/SlidingBar.h"
#include "mobile/chat/ChatView.h"
#include "mobile/userslist/UsersView.h"
#include "platform/widgets/ChooserActionBar.h"
#include "platform/widgets/IdleTime.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"

namespace palvant::mobile {

static constexpr int patience = 40; // ticks of the idle time: 4 seconds

GeneralView::GeneralView()
    : menuBar(new ChooserActionBar), buttons{new Button("tabButton"), new Button("tabButton"),
                                             new Button("tabButton")},
      viewStack(new ViewStackEX), nothingShared(new Label("muted")), idleTime(new IdleTime(this)) {
    const char *pictures[] = {"share", "chat", "people"};
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->setPicture(pictures[i]);
        menuBar->addButton(buttons[i]);
    }

    auto *bar = new Panel("bar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(menuBar, 1);
    row->addWidget(new SettingsButtonGroup);
    topBar = new SlidingBar(bar);

    nothingShared->setAlignment(Qt::AlignCenter);
    viewStack->addElement(nothingShared);
    viewStack->addElement(new ChatView);
    viewStack->addElement(new UsersView);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(topBar);
    column->addWidget(viewStack, 1);

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &GeneralView::setTexts);
    connect(menuBar, &ChooserActionBar::changed, viewStack, &ViewStackEX::setSelectedIndex);
    connect(idleTime, &IdleTime::idle, this, &GeneralView::idle);
    for (auto notice : {&View::softKeyboardActivating, &View::softKeyboardActivate})
        connect(this, notice, this, [this] { setExpanded(true, true); });
    StaticDispatcher::instance().subscribe(MobileEvent::SHOW_SHARE, this, &GeneralView::showShare);
    menuBar->setSelectedIndex(0);
}

void GeneralView::setTexts() {
    const char *labels[] = {"share", "chat", "users"};
    for (std::size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->setText(text("mobile", labels[i]));
    nothingShared->setText(text("mobile", "nothingShared"));
}

// The participant has shared something.
void GeneralView::showShare() {
    menuBar->setSelectedIndex(0);
}

void GeneralView::idle(int ticks) {
    if (!MobileManager::instance().usingKeyboard())
        setExpanded(ticks >= patience);
}

void GeneralView::setExpanded(bool isExpanded, bool atOnce) {
    if (std::exchange(expanded, isExpanded) != isExpanded)
        topBar->setShown(!isExpanded, atOnce);
}

} // namespace palvant::mobile
