#include "desktop/conference/AddUserStream.h"

#include "desktop/PopupManager.h"
#include "desktop/userslist/UsersGrid.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Scale.h"

namespace palvant::desktop {

using conference::TranslationVO;
using userslist::UserVO;

static constexpr QSize leastSize{900, 700};

AddUserStream::AddUserStream(const std::shared_ptr<TranslationVO> &translationWindow)
    : PopupGroupExtended(text("conference", "chooseUserTitle")), m_translationWindow(translationWindow),
      usersListGrid(new UsersGrid(windowTitle(), "plus", text("conference", "chooseUserTip"))) {
    usersListGrid->setMinimumSize(dp(leastSize.width()), dp(leastSize.height()));
    usersListGrid->setColumnHidden(UsersGrid::HandColumn, true);
    setContent(usersListGrid);
    connect(usersListGrid, &UsersGrid::buttonPressed, this,
            [this](const std::shared_ptr<UserVO> &user) { choose(user->id); });
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this,
            &AddUserStream::findCandidates);
    const auto &places = PVAPI::conferenceGetConferenceModel().translationWindowsList;
    connect(&places, &ObservableListBase::listChanged, this, &AddUserStream::findCandidates);
    connect(&places, &ObservableListBase::recordChanged, this, [this](Record *, const QString &field) {
        if (field == m_translationWindow->userId.name())
            findCandidates();
    });
    findCandidates();
}

void AddUserStream::showFor(const TranslationVO &translationWindow) {
    PopupManager::getInstance().showView(
        [slot = translationWindow.clone()] { return new AddUserStream(slot); });
}

void AddUserStream::findCandidates() {
    if (m_isOver)
        return;
    QSet<QString> onAir;
    for (const auto &slot : PVAPI::conferenceGetConferenceModel().translationWindowsList)
        onAir << slot->userId;
    usersListGrid->users->setFilter([onAir](const UserVO &user) { return !onAir.contains(user.id); });
    if (usersListGrid->users->rowCount() > 0)
        return;
    m_isOver = true;
    AlertEX::show({.message = text("conference", "messNoUsersToAdd"),
                   .title = text("conference", "alertAttention"),
                   .okLabel = text("conference", "btnOk")});
    closeView();
}

void AddUserStream::choose(const QString &userId) {
    if (std::exchange(m_isOver, true))
        return;
    const auto changed = m_translationWindow->clone();
    changed->userId = userId;
    PVAPI::updateTranslationWindow(*changed);
    closeView();
}

} // namespace palvant::desktop
