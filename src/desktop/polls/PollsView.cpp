#include "desktop/polls/PollsView.h"

#include "desktop/polls/PollView.h"
#include "desktop/polls/PollsList.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/permissions/AccessRules.h"
#include "modules/polls/PollsFacade.h"
#include "modules/polls/PollsModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::desktop {

using permissions::PermissionVO;
using polls::PollsModule;

PollsView::PollsView(const controlpanel::ViewSettingsPointer &settings)
    : ResizableWindowExtended(settings), viewStack(new QStackedWidget), m_noPoll(new Label("muted")),
      pollVariantsView(new PollView), m_listButton(new Button("greyButton")),
      m_closeButton(new Button("greyButton")) {
    alwaysOnTop = true;
    outOfLayout = true;
    allowMaximize = false;
    m_noPoll->setAlignment(Qt::AlignCenter);
    m_noPoll->setWordWrap(true);
    viewStack->addWidget(m_noPoll);
    viewStack->addWidget(pollVariantsView);

    auto *amin = new QHBoxLayout;
    amin->setSpacing(dp(theme::gap));
    amin->addWidget(m_listButton);
    amin->addStretch();
    amin->addWidget(m_closeButton);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    const int margin = dp(theme::margin);
    column->setContentsMargins(margin, dp(theme::gapSmall), margin, margin);
    column->setSpacing(dp(theme::gap));
    column->addWidget(viewStack, 1);
    column->addLayout(amin);
    setContent(content);
    for (Button *button : {m_listButton, m_closeButton})
        permissions::allow(button, {PermissionVO::ROOM_ADMINISTRATION});

    connect(m_listButton, &QAbstractButton::clicked, this, &PollsList::openList);
    connect(m_closeButton, &QAbstractButton::clicked, this, &PollsView::endPoll);
    connect(this, &ResizableWindow::hideChanged, this, [this] {
        if (state.hide)
            closePoll();
    });
    const auto *model = PollsModule::getInstance().model();
    connect(model, &Record::fieldChanged, this, &PollsView::showPoll);
    connect(&model->pollsList, &ObservableListBase::listChanged, this, &PollsView::showPoll);
    connect(&Resource::i(), &Resource::textsChanged, this, &PollsView::setTexts);
    setTexts();
    showPoll();
}

void PollsView::setTexts() {
    setWindowTitle(text("desktop", viewSettigns->name));
    m_noPoll->setText(text("poll", "labelNoPoll"));
    m_listButton->setText(text("poll", "btnPolls"));
    m_closeButton->setText(text("poll", "btnClosePoll"));
}

void PollsView::showPoll() {
    const auto *model = PollsModule::getInstance().model();
    viewStack->setCurrentIndex(!model->activePollId->isEmpty());
    const polls::PollPointer poll = model->getActivePoll();
    pollVariantsView->setPoll(poll);
    viewStack->setAccessibleName(poll ? poll->name() : QString()); // heard before the first answer
}

void PollsView::closePoll() {
    if (const auto &poll = pollVariantsView->poll())
        PVAPI::closePollFromView(poll->pollID);
}

void PollsView::endPoll() {
    closePoll();
    viewSettigns->hidden.change(true);
    PVAPI::changeViewSettingsOnServer(*viewSettigns);
    PollsList::openList();
}

// Sends the position, but not the size, which is always the same.
void PollsView::updateViewSettigns() {
    const WindowState now = state;
    viewSettigns->xPercent.change(now.xPercent);
    viewSettigns->yPercent.change(now.yPercent);
    viewSettigns->toFront = true;
    PVAPI::changeViewSettingsOnServer(*viewSettigns);
}

} // namespace palvant::desktop
