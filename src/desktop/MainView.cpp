#include "desktop/MainView.h"

#include "core/PlayerType.h"
#include "desktop/PopupManager.h"
#include "desktop/WidgetsManager.h"
#include "desktop/conference/UserSettingsView.h"
#include "desktop/controlpanel/ControlPanelView.h"
#include "desktop/permissions/PermissionManagementView.h"
#include "desktop/permissions/UserPermissionsDialog.h"
#include "desktop/personaldata/PersonalDataView.h"
#include "desktop/personaldata/UserInfo.h"
#include "desktop/record/PlaybackControl.h"
#include "desktop/resources/ResourceBlockView.h"
#include "desktop/share/NoShareWindow.h"
#include "desktop/share/ShareWindowMenu.h"
#include "desktop/userslist/CheckPresenceView.h"
#include "lib/store/Cookies.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

#include <QVBoxLayout>

namespace palvant::desktop {

MainView::MainView(QWidget *parent) : QWidget(parent), podArea(new ResizableWindowsContainer) {
    new WidgetsManager(podArea);
    podArea->setBackdrop(new NoShareWindow);
    openDialogs();
    auto *row = new QHBoxLayout;
    row->setSpacing(0);
    row->addWidget(podArea, 1);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(row, 1);
    if (!PlayerType::isReplay()) { // in a replay, these could not change anything
        column->insertWidget(0, new ControlPanelView);
        auto *resources = new ResourceBlockView;
        row->addWidget(resources);
        const auto showResources = [resources] { resources->setVisible(ResourceBlockView::isOpened()); };
        connect(&Cookies::i(), &BaseProxyObject::propertyChanged, resources, showResources);
        showResources();
    }
    // A server that films the replay doesn't need the bar.
    if (PlayerType::isOnlineReplay() || PlayerType::isOfflineReplay())
        column->addWidget(new PlaybackControl);
}

// Opens a dialog whenever a module asks for it.
void MainView::openDialogs() {
    PopupManager &manager = PopupManager::getInstance();
    connect(userslist::UsersListModule::getInstance().controller(),
            &userslist::UsersListController::checkPresenceOpened, this,
            [&manager] { manager.showView([] { return new CheckPresenceView; }, true); });
    const auto *rights = permissions::PermissionsModule::getInstance().controller();
    connect(rights, &permissions::PermissionsController::userPermissionsOpened, this,
            [&manager](const QString &userId, const auto &permissions) {
                manager.showView([=] { return new UserPermissionsDialog(userId, permissions); });
            });
    connect(rights, &permissions::PermissionsController::rolesManagementOpened, this,
            [&manager](const auto &roles) {
                manager.showView([=] { return new PermissionManagementView(roles); });
            });
    connect(&conference::ConferenceModule::getInstance().controller()->hostControl,
            &conference::HostControl::userSettingsOpened, this,
            [&manager](const QString &userId, const auto &settings) {
                manager.showView([=] { return new UserSettingsView(userId, settings); }, true);
            });
    const auto *profiles = personaldata::PersonalDataModule::getInstance().controller();
    connect(profiles, &personaldata::PersonalDataController::profileOpened, this,
            [&manager](const auto &profile, bool closable) {
                if (closable)
                    manager.showView([=] { return new PersonalDataView(profile); }, true);
            });
    connect(profiles, &personaldata::PersonalDataController::userInfoOpened, this,
            [&manager](const auto &profile, const QString &userId) {
                manager.showView([=] { return new UserInfo(profile, userId); });
            });
    connect(share::ShareModule::getInstance().controller(), &share::ShareController::windowWanted, this,
            [this](const QStringList &resourceIds, const QPoint &point) {
                openShareWindowMenu(this, point, [resourceIds](const QString &windowId) {
                    share::DocumentShareArea area;
                    area.shareWindowId = windowId;
                    PVAPI::shareResourceSelected(resourceIds, area);
                });
            });
}

} // namespace palvant::desktop
