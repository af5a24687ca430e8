#include "desktop/userslist/CheckPresenceView.h"

#include "desktop/userslist/UserCell.h"
#include "lib/texts/Resource.h"
#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/DataGrid.h"

namespace palvant::desktop {

using userslist::UserVO;

static constexpr QSize gridSize{900, 700};

CheckPresenceView::CheckPresenceView()
    : PopupGroupExtended(text("usersList", "checkTitle")),
      m_model(*userslist::UsersListModule::getInstance().model()), m_totals(new Label("muted")) {
    auto *checkButton = new Button("greenButton", text("usersList", "checkReady"));
    auto *closeButton = new Button("greyButton", text("usersList", "checkEnd"));
    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(dp(theme::gap));
    buttons->addStretch();
    buttons->addWidget(closeButton);
    buttons->addWidget(checkButton);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(m_totals);
    column->addWidget(createGrid(), 1);
    column->addLayout(buttons);
    setContent(content);
    setMainButton(checkButton);
    connect(checkButton, &QAbstractButton::clicked, this, [] { PVAPI::usersListCheckReadyStatuses(); });
    connect(closeButton, &QAbstractButton::clicked, this, &CheckPresenceView::closeView);
    connect(&m_model, &Record::fieldChanged, this, &CheckPresenceView::showTotals);
    connect(&m_model.users, &ObservableListBase::listChanged, this, &CheckPresenceView::showTotals);
    showTotals();
}

QWidget *CheckPresenceView::createGrid() {
    auto *grid = new DataGrid(windowTitle());
    auto *users = new Columns<UserVO>(m_model.users, grid);
    const auto sayIf = [](const Field<bool> UserVO::*field, const char *key) {
        return [field, key](const UserVO &user) { return user.*field ? text("usersList", key) : "–"; };
    };
    users->add(text("usersList", "columnName"), [](const UserVO &user) { return user.name(); });
    users->add(text("usersList", "columnActive"), sayIf(&UserVO::active, "isActive"));
    users->add(text("usersList", "columnReady"), sayIf(&UserVO::ready, "isReady"));
    grid->setItemDelegate(new UserCell({UserCell::Name, UserCell::Text, UserCell::Text}, grid));
    grid->setModel(users);
    grid->setMinimumSize(dp(gridSize.width()), dp(gridSize.height()));
    return grid;
}

void CheckPresenceView::showTotals() {
    m_hasBegun |= m_model.chekingActivity;
    // Another host has ended the check. All answers are gone, which would look as if nobody were here.
    if (m_hasBegun && !m_model.chekingActivity)
        return m_totals->setText(text("usersList", "checkOver"));
    m_totals->setText(text("usersList", "checkTotals",
                           {QString::number(m_model.totalActive), QString::number(m_model.totalReady),
                            QString::number(m_model.users.size())}));
}

void CheckPresenceView::closeView() {
    if (std::exchange(m_isClosed, true))
        return;
    PVAPI::usersListClosePresenceCheckWindow();
    PopupGroupExtended::closeView();
}

} // namespace palvant::desktop
