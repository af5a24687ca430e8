#include "mobile/chat/WhomUsersPopUp.h"

#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/model/Chat.h"
#include "modules/chat/views/WhomItemRenderer.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QListView>

namespace palvant::mobile {

using chat::WhomVO;

namespace {

std::vector<std::shared_ptr<WhomVO>> entries() {
    std::vector<std::shared_ptr<WhomVO>> chats;
    for (const auto &chat : PVAPI::chatGetAllChats())
        chats.push_back(std::make_shared<WhomVO>(chat->label(), QString(), chat->id));
    std::vector<std::shared_ptr<WhomVO>> users;
    const bool mayOpenChats = permissions::isAllowed({permissions::PermissionVO::CHAT_OPEN_PRIVATE_CHAT});
    for (const auto &user : ModelsFacade::getUsersList()) {
        if (mayOpenChats && user->id != ModelsFacade::getOwnUserId() &&
            !PVAPI::chatGetPrivateChatByUserId(user->id))
            users.push_back(std::make_shared<WhomVO>(user->name, user->id));
    }
    std::ranges::stable_sort(users, {}, [](const auto &whom) -> const QString & { return whom->label; });
    chats.insert(chats.end(), users.begin(), users.end());
    return chats;
}

} // namespace

WhomUsersPopUp::WhomUsersPopUp() {
    const QString title = text("chat", "labelWhom");
    setAccessibleName(title);
    m_entries.assign(entries());
    auto *dataGroup = new QListView;
    dataGroup->setAccessibleName(title);
    dataGroup->setModel(&m_entries);
    dataGroup->setItemDelegate(new chat::WhomItemRenderer(dataGroup));
    dataGroup->setUniformItemSizes(true);
    dataGroup->setEditTriggers(QAbstractItemView::NoEditTriggers);
    dataGroup->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scrollByTouch(dataGroup);
    connect(dataGroup, &QListView::clicked, this, &WhomUsersPopUp::choose);
    connect(dataGroup, &QListView::activated, this, &WhomUsersPopUp::choose);
    auto *cancelBtn = new Button("greyButton", text("mobile", "defaultCancelLabel"));
    connect(cancelBtn, &QAbstractButton::clicked, this, [this] { close(); });

    auto *column = new QVBoxLayout(this);
    column->setSpacing(dp(theme::gap));
    column->addWidget(new Label("title", title));
    column->addWidget(dataGroup, 1);
    column->addWidget(cancelBtn);
}

void WhomUsersPopUp::choose(const QModelIndex &row) {
    if (!isOpen())
        return;
    emit chosen(m_entries.at(row.row()));
    close();
}

} // namespace palvant::mobile
