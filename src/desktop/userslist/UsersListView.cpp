#include "desktop/userslist/UsersListView.h"

#include "desktop/userslist/UserEntries.h"
#include "desktop/userslist/UsersGrid.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/Menus.h"

#include <QHeaderView>

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;
using userslist::UserVO;

UsersListView::UsersListView(const controlpanel::ViewSettingsPointer &settings)
    : ResizableWindowExtended(settings), m_model(*userslist::UsersListModule::getInstance().model()),
      handGroup(new QWidget), m_hands(new Label), usersListSettingsButton(new ButtonWithIcon("settings")) {
    auto *row = new QHBoxLayout(handGroup);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::gapSmall));
    row->addWidget(new ImageEX("handIco"));
    row->addWidget(m_hands);
    addToTitle(handGroup);
    addButton(usersListSettingsButton);
    openByButton(usersListSettingsButton, createHeaderMenu(), Qt::AlignRight);
    allow(usersListSettingsButton, {PermissionVO::ROOM_ADMINISTRATION});
    connect(&m_model, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_model.totalHands.name())
            showHands();
    });
    connect(&Resource::i(), &Resource::textsChanged, this, &UsersListView::setTexts);
    setTexts();
}

void UsersListView::setTexts() {
    setWindowTitle(text("desktop", viewSettigns->name));
    usersListSettingsButton->setTip(text("usersList", "labelSettings"));
    const QHeaderView *before = usersListGrid ? usersListGrid->header() : nullptr;
    usersListGrid = new UsersGrid(windowTitle(), "actions", text("usersList", "labelActions"));
    if (before)
        usersListGrid->sortByColumn(before->sortIndicatorSection(), before->sortIndicatorOrder());
    connect(usersListGrid, &UsersGrid::buttonPressed, this,
            [this](const std::shared_ptr<UserVO> &user, const QPoint &at) {
                auto *menu = new QMenu(this);
                menu->setAttribute(Qt::WA_DeleteOnClose);
                menu->setAccessibleName(user->name);
                addUserEntries(menu, user->id);
                menu->popup(at);
            });
    permissions::follow(
        usersListGrid,
        permissions::anyOf({PermissionVO::ROOM_ADMINISTRATION, PermissionVO::USER_INFO,
                            PermissionVO::CHAT_OPEN_PRIVATE_CHAT,
                            PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN, PermissionVO::USERS_BLOCKING}),
        &UsersGrid::setButtonVisible);
    setContent(usersListGrid);
    showHands();
}

void UsersListView::showHands() {
    m_hands->setText(QString::number(m_model.totalHands));
    const QString hint = text("usersList", "labelHands") + ' ' + m_hands->text();
    handGroup->setToolTip(hint);
    m_hands->setAccessibleName(hint);
}

QMenu *UsersListView::createHeaderMenu() {
    auto *menu = new QMenu(this);
    QAction *drop = menu->addAction({}, this, [] { PVAPI::dropHandsOnServer(); });
    QAction *remove = menu->addAction({}, this, [] { PVAPI::removeEmotionsOnServer(); });
    inEachLanguage(menu, [=] {
        drop->setText(text("usersList", "dropHandsDown"));
        remove->setText(text("usersList", "removeEmotionsDown"));
    });
    return menu;
}

} // namespace palvant::desktop
