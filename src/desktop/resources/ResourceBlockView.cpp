#include "desktop/resources/ResourceBlockView.h"

#include "core/Const.h"
#include "desktop/resources/SharedResourcesView.h"
#include "desktop/resources/UploadingResourcesView.h"
#include "desktop/resources/WidthChanger.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/resources/ResourceModule.h"
#include "modules/resources/events/UploadingResourceEvent.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/PanelClosable.h"

namespace palvant::desktop {

using resources::ResourceController;
using resources::ResourceModule;
using resources::UploadingResourceEvent;

static constexpr int usualWidth = 640, leastWidth = 480, greatestWidth = 1200;
static const QString OPENED = "resourcesPanelOpened";

bool ResourceBlockView::isOpened() {
    return Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, OPENED).toBool();
}

void ResourceBlockView::setOpened(bool isOpened) {
    Cookies::i().setCookies(Const::ROOM_COOKIES, OPENED, isOpened);
}

ResourceBlockView::ResourceBlockView() {
    const auto &module = ResourceModule::getInstance();
    auto *closeButton = new ButtonWithIcon("close", text("resources", "btnClosePanel"));
    connect(closeButton, &QAbstractButton::clicked, this, [] { setOpened(false); });
    auto *header = new QHBoxLayout;
    header->setContentsMargins(dp(theme::gap), 0, 0, 0);
    header->addWidget(new Label("strong", text("resources", "titlePanel")), 1);
    header->addWidget(closeButton);

    const QString all = text("resources", "titleAll");
    auto *allResourceBlockView =
        new PanelClosable(all, new ResourceRows(ResourceRows::All, &module.model()->resourceList, all));
    permissions::allow(allResourceBlockView, {permissions::PermissionVO::RESOURECES_ADMINISTRATION});
    auto *sharedResourceBlockView =
        new PanelClosable(text("resources", "titleShared"), new SharedResourcesView(ResourceRows::Shared));
    auto *downloadingResourcesBlockView =
        new PanelClosable(text("resources", "titleUploads"), new UploadingResourcesView);
    const auto &uploads = module.model()->uploadingResourceList;
    const auto showUploads = [&uploads, downloadingResourcesBlockView] {
        downloadingResourcesBlockView->setHidden(uploads.isEmpty());
    };
    connect(&uploads, &ObservableListBase::listChanged, downloadingResourcesBlockView, showUploads);
    showUploads();
    auto *content = new QVBoxLayout;
    content->setSpacing(0);
    content->addLayout(header);
    content->addWidget(allResourceBlockView, 1);
    content->addWidget(sharedResourceBlockView, 1);
    content->addWidget(downloadingResourcesBlockView);
    content->addStretch();
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(new WidthChanger(this, dp(leastWidth), dp(greatestWidth)));
    row->addLayout(content, 1);
    setFixedWidth(dp(usualWidth));

    StaticDispatcher::instance().subscribe(UploadingResourceEvent::ERROR, this,
                                           &ResourceBlockView::uploadFailed);
    connect(module.controller(), &ResourceController::downloadFailed, this, [](const QString &name) {
        AlertEX::show({.message = richText("resources", "messDownloadError", {name}),
                       .title = text("resources", "labelDownloadError")});
    });
}

void ResourceBlockView::uploadFailed(const UploadingResourceEvent &event) {
    AlertEX::show({.message = richText("resources", "messUploadError", {event.resource->name}),
                   .title = text("resources", "labelUploadError")});
}

void ResourceBlockView::paintEvent(QPaintEvent *) {
    QPainter(this).fillRect(rect(), theme::surface);
}

} // namespace palvant::desktop
