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
#include "mobile/share/ShareView.h"
#include "mobile/userslist/UsersView.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/share/ShareModule.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/phone/ChooserActionBar.h"
#include "platform/widgets/phone/IdleTime.h"

namespace palvant::mobile {

static constexpr int patience = 40; // ticks of the idle time: 4 seconds
static constexpr int leastHeightWithTitles = 1000;
static constexpr int leastWidthWithWords = 1000;
static constexpr int leastHeightWithBars = 400;

GeneralView::GeneralView()
    : menuBar(new ChooserActionBar), buttons{new Button("tabButton"), new Button("tabButton"),
                                             new Button("tabButton")},
      viewStack(new ViewStackEX), shareView(new ShareView), chat(new ChatView),
      conferenceGroup(new ConferenceView), idleTime(new IdleTime(this)) {
    for (Button *button : buttons)
        menuBar->addButton(button);

    auto *bar = new Panel("bar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(menuBar, 1);
    row->addWidget(new SettingsButtonGroup);
    topBar = new SlidingBar(bar);

    viewStack->addElement(shareView);
    viewStack->addElement(chat);
    viewStack->addElement(new UsersView);
    bottomBar = new SlidingBar(makeBottomBar(), Qt::BottomEdge);
    middle = new QHBoxLayout;
    middle->setSpacing(dp(theme::line));
    middle->addWidget(viewStack);
    middle->addWidget(conferenceGroup);
    // The contents of the two sides have no influence on how the space is divided between them.
    for (QWidget *side : {static_cast<QWidget *>(viewStack), static_cast<QWidget *>(conferenceGroup)})
        side->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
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
        divideSpace();
        markChat();
    });
    connect(chat, &ChatView::newsChanged, this, &GeneralView::markChat);
    connect(conferenceButton, &QAbstractButton::clicked, this, &GeneralView::divideSpace);
    const auto contentChanged = [this] {
        if (!idleTime->isPressed())
            divideSpace();
    };
    connect(conferenceGroup, &ConferenceView::changed, this, contentChanged);
    connect(shareView, &ShareView::changed, this, contentChanged);
    connect(idleTime, &IdleTime::idle, this, &GeneralView::idle);
    for (SlidingBar *one : {topBar, bottomBar}) {
        connect(one, &SlidingBar::slid, this, [this] {
            placeFaces();
            layout()->activate(); // so that the new margins and the bar's new height show at the same time
        });
        connect(idleTime, &IdleTime::pressedChanged, one, &SlidingBar::hold);
    }
    for (auto notice : {&View::softKeyboardActivating, &View::softKeyboardActivate})
        connect(this, notice, this, [this] { placeBars(false, true); });
    connect(this, &View::softKeyboardDeactivate, this, &GeneralView::placeFaces);
    connect(share::ShareModule::getInstance().controller(), &share::ShareController::shared, this,
            &GeneralView::showShare);
    menuBar->setSelectedIndex(0);
}

// The microphone is the last button, where the thumb reaches it.
QWidget *GeneralView::makeBottomBar() {
    conferenceButton = new SimpleToggleButton;
    conferenceButton->setPicture("conference");
    conferenceButton->setSelected(true);
    nobodyOnAir = new Label("muted");
    nobodyOnAir->setWordWrap(true);
    auto *bar = new Panel("bar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(dp(theme::gap), dp(theme::gapSmall), dp(theme::gap), dp(theme::gapSmall));
    row->setSpacing(dp(theme::gap));
    row->addWidget(conferenceButton);
    row->addLayout(shareControls = new QHBoxLayout);
    row->addWidget(nobodyOnAir, 1);
    row->addWidget(new MobileVolumeButton);
    row->addWidget(new MobileCamButton);
    row->addWidget(new MobileMicButton);
    return bar;
}

void GeneralView::setTexts() {
    setAccessibleName(text("menu", "menuMeeting")); // heard on entering the room
    const char *labels[] = {"share", "chat", "users"}, *pictures[] = {"share", "chat", "people"};
    const bool isNarrow = width() < dp(leastWidthWithWords);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->setText(text("mobile", labels[i]));
        buttons[i]->setPicture(isNarrow ? "" : pictures[i]);
    }
    const QString conference = text("mobile", "conference");
    conferenceButton->setText(isNarrow ? QString() : conference);
    conferenceButton->setAccessibleName(conference);
    divideSpace();
}

// Divides the space between the page and the faces. If one of them has nothing to show, the other gets all of
// it. While the participant draws, the page gets all of it, too.
void GeneralView::divideSpace() {
    const bool isAnybodyOnAir = conferenceGroup->isAnybodyOnAir();
    const bool showsFaces = isAnybodyOnAir && conferenceButton->isSelected() && !shareView->isDrawing();
    const bool isSharePage = viewStack->selectedChild() == shareView;
    const bool isPageEmpty = isSharePage && shareView->isEmpty();
    shareView->controls->setVisible(isSharePage);
    conferenceGroup->setVisible(showsFaces);
    viewStack->setVisible(!showsFaces || !isPageEmpty);
    const QString nobody = isAnybodyOnAir ? QString() : text("mobile", "nobodyOnAir");
    nobodyOnAir->setText(isPageEmpty ? QString() : nobody);
    shareView->nothingShared->setText((nobody + '\n' + text("mobile", "nothingShared")).trimmed());
}

void GeneralView::markChat() {
    buttons[1]->setNewMessage(chat->hasNews() && viewStack->selectedChild() != chat);
}

void GeneralView::showShare() {
    menuBar->setSelectedIndex(0);
}

// On a small phone, the pages have no titles, since the tabs name them already. If the phone is held upright,
// the faces are below the page.
void GeneralView::resizeEvent(QResizeEvent *) {
    middle->setDirection(isUpright() ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    setTexts();
    const bool hasTitles = height() >= dp(leastHeightWithTitles);
    shareView->titleLabel->setVisible(hasTitles);
    shareView->placeControls(hasTitles ? nullptr : shareControls);
    chat->showTitle(hasTitles);
    conferenceGroup->titleLabel->setVisible(hasTitles);
    placeFaces();
}

void GeneralView::placeBars(bool areShown, bool atOnce) {
    topBar->setShown(areShown, atOnce);
    shareView->showTools(areShown);
    // The bottom bar stays if the participant broadcasts and only its buttons show that: when the faces are
    // switched off, or while the participant draws.
    const conference::ConferenceModel &model = PVAPI::conferenceGetConferenceModel();
    const bool isOnAir = model.askedAudio || model.askedVideo;
    const bool isNeeded = !conferenceButton->isSelected() || shareView->isDrawing();
    bottomBar->setShown(areShown || (isOnAir && isNeeded), atOnce);
}

// The faces have two fifths of the space between the bars. They don't move when the bars come and go.
void GeneralView::placeFaces() {
    const bool isTyping = MobileManager::instance().usingKeyboard();
    const auto missing = [=](const SlidingBar *bar) { return isTyping ? 0 : bar->hiddenHeight(); };
    const int above = missing(topBar), below = missing(bottomBar);
    const int between = std::max(1, height() - topBar->height() - bottomBar->height() - above - below);
    middle->setStretch(0, 3 * between + (isUpright() ? 5 * above : 0));
    middle->setStretch(1, 2 * between + (isUpright() ? 5 * below : 0));
    conferenceGroup->setContentsMargins(0, isUpright() ? 0 : above, 0, below);
}

void GeneralView::idle(int ticks) {
    if (idleTime->isPressed())
        return;
    divideSpace();
    // While a drawing tool is in use the bars neither come nor go, so that no stroke moves the board. A phone
    // held upright has room for them: there they stay, so that the tools don't move under the finger either.
    const bool areWanted = shareView->isDrawing() ? isUpright() : ticks < patience;
    // On some phones the window ends above the soft keyboard, and the program hears nothing of it.
    const bool haveRoom = height() >= dp(leastHeightWithBars);
    placeBars(areWanted && haveRoom && !MobileManager::instance().usingKeyboard());
}

} // namespace palvant::mobile
