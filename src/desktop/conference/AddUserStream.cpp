#include "desktop/conference/AddUserStream.h"

#include "desktop/PopupManager.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"

namespace palvant::desktop {

using conference::TranslationVO;

AddUserStream::AddUserStream(const std::shared_ptr<TranslationVO> &translationWindow)
    : UserChooser({.title = text("conference", "chooseUserTitle"),
                   .tip = text("conference", "chooseUserTip"),
                   .nobodyTitle = text("conference", "alertAttention"),
                   .nobody = text("conference", "messNoUsersToAdd"),
                   .btnOk = text("conference", "btnOk")}),
      m_translationWindow(translationWindow) {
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

QSet<QString> AddUserStream::taken() const {
    QSet<QString> onAir;
    for (const auto &slot : PVAPI::conferenceGetConferenceModel().translationWindowsList)
        onAir << slot->userId;
    return onAir;
}

void AddUserStream::choose(const QString &userId) {
    const auto changed = m_translationWindow->clone();
    changed->userId = userId;
    PVAPI::updateTranslationWindow(*changed);
}

} // namespace palvant::desktop
