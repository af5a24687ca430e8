#include "desktop/share/AddUserDesktop.h"

#include "desktop/PopupManager.h"
#include "desktop/userslist/UsersGrid.h"
#include "lib/texts/Resource.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/DesktopShareArea.h"

namespace palvant::desktop {

using share::DesktopShareArea;

AddUserDesktop::AddUserDesktop(std::shared_ptr<DesktopShareArea> area)
    : UserChooser({.help = text("share", "helpChooseDesktop"),
                   .title = text("share", "labelChooseDesktop"),
                   .tip = text("share", "tipShowDesktop"),
                   .nobodyTitle = text("share", "labelAlertInfo"),
                   .nobody = text("share", "labelNoUsersToAdd"),
                   .btnOk = text("share", "btnOk")}),
      desktopShareArea(std::move(area)) {
    usersListGrid->setColumnHidden(UsersGrid::RoleColumn, true);
    findCandidates();
}

void AddUserDesktop::showFor(const std::shared_ptr<DesktopShareArea> &area) {
    PopupManager::getInstance().showView([area] { return new AddUserDesktop(area); });
}

QSet<QString> AddUserDesktop::taken() const {
    QSet<QString> shown;
    for (const auto &desktop : share::ShareModule::getInstance().model()->areas<DesktopShareArea>())
        shown << desktop->userId;
    return shown;
}

void AddUserDesktop::choose(const QString &userId) {
    PVAPI::shareChangeDesktopUserOnServer(desktopShareArea->id, userId);
}

} // namespace palvant::desktop
