#include "mobile/GeneralView.h"

#include "lib/containers/ViewStackEX.h"
#include "lib/texts/Resource.h"
#include "mobile/MobileManager.h"
#include "mobile/SettingsButtonGroup.h"
#include "mobile/SlidingBar.h"
#include "mobile/chat/ChatView.h"
#include "mobile/conference/ConferenceView.h"
#include "mobile/conference/MobileCamButton.h"
#include "mobile/conference/MobileMicButton.h"
#include "mobile/conference/MobileVolumeButton.h"
#include "mobile/userslist/UsersView.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/share/ShareModule.h"
#include "platform/widgets/ChooserActionBar.h"
#include "platform/widgets/IdleTime.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::mobile {

static constexpr int patience = 40; // ticks of the idle time: 4 seconds

GeneralView::GeneralView()
    : menuBar(new ChooserActionBar), buttons{new Button("tabButton"), new Button("tabButton"),
                                             new Button("tabButton")},
      viewStack(new ViewStackEX), nothingShared(new Label("muted")), conferenceGroup(new ConferenceView),
      idleTime(new IdleTime(this)) {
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
    bottomBar = new SlidingBar(makeBottomBar(), Qt::BottomEdge);
    auto *middle = new QHBoxLayout;
    middle->setSpacing(dp(theme::line));
    middle->addWidget(viewStack, 3);
    middle->addWidget(conferenceGroup, 2);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(topBar);
    column->addLayout(middle, 1);
    column->addWidget(bottomBar);

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &GeneralView::setTexts);
    connect(menuBar, &ChooserActionBar::changed, this, [this](int index) {
        viewStack->setSelectedIndex(index);
        shareRoom();
    });
    connect(conferenceButton, &QAbstractButton::clicked, this, &GeneralView::shareRoom);
    connect(&PVAPI::conferenceGetConferenceModel().translationWindowsList, &ObservableListBase::listChanged,
            this, &GeneralView::shareRoom);
    connect(idleTime, &IdleTime::idle, this, &GeneralView::idle);
    for (auto notice : {&View::softKeyboardActivating, &View::softKeyboardActivate})
        connect(this, notice, this, [this] { setExpanded(true, true); });
    connect(share::ShareModule::getInstance().controller(), &share::ShareController::shared, this,
            &GeneralView::showShare);
    menuBar->setSelectedIndex(0);
}

// The microphone is where the thumb is.
QWidget *GeneralView::makeBottomBar() {
    conferenceButton = new SimpleToggleButton("quietButton");
    conferenceButton->setPicture("conference");
    conferenceButton->setSelected(true);
    auto *bar = new Panel("bar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(dp(theme::gap), dp(theme::gapSmall), dp(theme::gap), dp(theme::gapSmall));
    row->setSpacing(dp(theme::gap));
    row->addWidget(conferenceButton);
    row->addStretch();
    row->addWidget(new MobileVolumeButton);
    row->addWidget(new MobileCamButton);
    row->addWidget(new MobileMicButton);
    return bar;
}

void GeneralView::setTexts() {
    const char *labels[] = {"share", "chat", "users"};
    for (std::size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->setText(text("mobile", labels[i]));
    nothingShared->setText(text("mobile", "nothingShared"));
    conferenceButton->setText(text("mobile", "conference"));
}

// Between the page and the faces. They have all of it while the page would be empty.
void GeneralView::shareRoom() {
    const bool isAnybodyOnAir = !PVAPI::conferenceGetConferenceModel().translationWindowsList.isEmpty();
    const bool showsFaces = conferenceButton->isSelected();
    conferenceGroup->setVisible(showsFaces);
    viewStack->setVisible(!showsFaces || !isAnybodyOnAir || viewStack->selectedChild() != nothingShared);
}

void GeneralView::showShare() {
    menuBar->setSelectedIndex(0);
}

void GeneralView::idle(int ticks) {
    if (!MobileManager::instance().usingKeyboard())
        setExpanded(ticks >= patience);
}

void GeneralView::setExpanded(bool isExpanded, bool atOnce) {
    if (std::exchange(expanded, isExpanded) == isExpanded)
        return;
    topBar->setShown(!isExpanded, atOnce);
    bottomBar->setShown(!isExpanded, atOnce);
}

} // namespace palvant::mobile
