#include "desktop/userslist/UserChooser.h"

#include "desktop/HelpPanel.h"
#include "desktop/userslist/UsersGrid.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QBoxLayout>

namespace palvant::desktop {

using userslist::UserVO;

static constexpr QSize leastSize{900, 700};

UserChooser::UserChooser(const Texts &texts)
    : PopupGroupExtended(texts.title), usersListGrid(new UsersGrid(texts.title, "plus", texts.tip)),
      m_texts(texts) {
    usersListGrid->setMinimumSize(dp(leastSize.width()), dp(leastSize.height()));
    usersListGrid->setHandVisible(false);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    if (!texts.help.isEmpty())
        column->addWidget(new HelpPanel(texts.help));
    column->addWidget(usersListGrid, 1);
    setContent(content);
    const auto take = [this](const std::shared_ptr<UserVO> &user) {
        if (!user || std::exchange(m_isOver, true))
            return;
        choose(user->id);
        closeView();
    };
    connect(usersListGrid, &UsersGrid::buttonPressed, this, take);
    connect(usersListGrid, &QAbstractItemView::doubleClicked, this,
            [this, take](const QModelIndex &index) { take(usersListGrid->users->at(index)); });
    // Who clicks twice on a free place gets one dialog, not two that lie on each other.
    static QPointer<UserChooser> latest;
    if (latest && latest->m_texts.title == texts.title)
        latest->closeView();
    latest = this;
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this,
            &UserChooser::findCandidates);
    connect(&Resource::i(), &Resource::textsChanged, this, [this] {
        if (std::exchange(m_isOver, true))
            return;
        closeView();
        showAgain();
    });
}

void UserChooser::findCandidates() {
    if (m_isOver)
        return;
    usersListGrid->users->setFilter(
        [taken = taken()](const UserVO &user) { return !taken.contains(user.id); });
    if (usersListGrid->users->rowCount() > 0)
        return;
    m_isOver = true;
    AlertEX::show({.message = m_texts.nobody,
                   .title = m_texts.nobodyTitle,
                   .comesByItself = isOpen(), // the last one has just left, or was taken by somebody else
                   .okLabel = m_texts.btnOk});
    closeView();
}

} // namespace palvant::desktop
