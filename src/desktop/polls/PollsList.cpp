#include "desktop/polls/PollsList.h"

#include "core/Const.h"
#include "desktop/PopupManager.h"
#include "desktop/polls/CreatePollView.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/records/Columns.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/AccessRules.h"
#include "modules/polls/PollsFacade.h"
#include "modules/polls/PollsModule.h"
#include "modules/polls/events/PollEvent.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/DataGrid.h"

namespace palvant::desktop {

using polls::PollEvent;
using polls::PollsModule;
using polls::PollVO;

static constexpr QSize usualSize{400, 300};

void PollsList::openList() {
    PopupManager::getInstance().showView([] { return new PollsList; }, true);
}

PollsList::PollsList()
    : PopupGroupExtended(text("poll", "titlePolls")), pollList(new DataGrid(text("poll", "titlePolls"))) {
    resize(usualSize);
    auto *polls = new Columns<PollVO>(ModelsFacade::getPollsList(), this);
    polls->add(text("poll", "columnQuestion"), [](const PollVO &poll) { return poll.name(); });
    pollList->setModel(polls);

    auto *createPoll = new Button("greyButton", text("poll", "btnNewPoll"));
    auto *select = new Button("greenButton", text("poll", "btnOpenPoll"));
    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(dp(theme::gap));
    buttons->addWidget(createPoll);
    buttons->addStretch();
    buttons->addWidget(select);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(pollList, 1);
    column->addLayout(buttons);
    setContent(content);
    setMainButton(select);

    const auto choose = [this, polls] {
        if (const auto poll = polls->at(pollList->currentIndex()))
            PollEvent(PollEvent::SELECT, poll).dispatch();
    };
    // The Tab key makes the first row the current one, but doesn't mark it.
    const auto mark = [this, select](const QModelIndex &current) {
        pollList->selectionModel()->select(current,
                                           QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows);
        select->setEnabled(current.isValid());
    };
    connect(pollList->selectionModel(), &QItemSelectionModel::currentChanged, select, mark);
    mark(pollList->currentIndex());
    connect(select, &QAbstractButton::clicked, this, choose);
    connect(pollList, &QAbstractItemView::doubleClicked, this, choose);
    connect(createPoll, &QAbstractButton::clicked, this,
            [] { PopupManager::getInstance().showView([] { return new CreatePollView; }, true); });
    connect(PollsModule::getInstance().controller(), &polls::PollsController::pollCreated, this,
            [this, polls](const polls::PollPointer &created) {
                QModelIndex row = polls->index(0, 0);
                while (row.isValid() && polls->at(row) != created)
                    row = row.siblingAtRow(row.row() + 1);
                pollList->setCurrentIndex(row); // this also scrolls to it
            });
    permissions::allow(this, {permissions::PermissionVO::ROOM_ADMINISTRATION});
    StaticDispatcher::instance().subscribe(PollEvent::SELECT, this, &PollsList::pollSelected);
}

// Closes this list, and shows the window of polls to everybody, in front of the other windows.
void PollsList::pollSelected(const PollEvent &) {
    if (!isOpen())
        return;
    close();
    const auto settings = PVAPI::controlPanelGetViewSettingsByName(Const::POLL_VIEW);
    if (!settings)
        return;
    if (settings->hidden) {
        settings->hidden.change(false);
        PVAPI::changeViewSettingsOnServer(*settings);
    } else {
        PVAPI::changeDepthOnServer(settings->uid);
    }
    settings->toFront = true;
}

} // namespace palvant::desktop
