#include "desktop/personaldata/UserInfo.h"

#include "desktop/personaldata/PersonalDataForm.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/texts/LocaleEX.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/desktop/PlainTip.h"

#include <QVBoxLayout>

namespace palvant::desktop {

static constexpr QSize usualSize{600, 450};

UserInfo::UserInfo(const std::shared_ptr<personaldata::Profile> &profile, const QString &userId)
    : PopupGroupExtended(text("personalData", "labelHeaderTitle")), m_userId(userId) {
    resize(usualSize);
    const QString name = ModelsFacade::getUserName(userId);
    auto *userName = new Label("strong", name);
    userName->setToolTip(plainTip(name));
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(userName);
    column->addWidget(new PersonalDataForm(profile, PersonalDataForm::UserInfo), 1);
    setContent(content);
    setResizable();
    StaticDispatcher::instance().subscribe(LocaleEvent::CHANGED, this, &UserInfo::localeChanged);
}

// The labels come from the server. So the window closes, and opens again with the labels in the new language.
void UserInfo::localeChanged() {
    if (!isOpen())
        return;
    closeView();
    PVAPI::showUserInfo(m_userId, "info");
}

} // namespace palvant::desktop
