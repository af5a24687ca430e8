#include "desktop/resources/ResourceBlockView.h"

#include "core/Const.h"
#include "desktop/HelpPanel.h"
#include "desktop/WidthChanger.h"
#include "desktop/resources/ResourceRows.h"
#include "desktop/resources/SharedResourcesView.h"
#include "desktop/resources/UploadingResourcesView.h"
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
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    setFixedWidth(dp(usualWidth));
    connect(&Resource::i(), &Resource::textsChanged, this, &ResourceBlockView::build);
    build();

    StaticDispatcher::instance().subscribe(UploadingResourceEvent::ERROR, this,
                                           &ResourceBlockView::uploadFailed);
    connect(ResourceModule::getInstance().controller(), &ResourceController::downloadFailed, this,
            [](const QString &name) {
                AlertEX::show({.message = richText("resources", "messDownloadError", {name}),
                               .title = text("resources", "labelDownloadError"),
                               .comesByItself = true});
            });
}

static PanelClosable *section(const QString &title, const QString &help, QWidget *list) {
    auto *helpPanel = new HelpPanel(help);
    helpPanel->setContentsMargins(dp(theme::gap), 0, dp(theme::gap), 0);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addWidget(helpPanel);
    column->addWidget(list, 1);
    return new PanelClosable(title, content);
}

void ResourceBlockView::build() {
    qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly));
    auto *closeButton = new ButtonWithIcon("close", text("resources", "btnClosePanel"));
    connect(closeButton, &QAbstractButton::clicked, this, [] { setOpened(false); });
    auto *header = new QHBoxLayout;
    header->setContentsMargins(dp(theme::gap), 0, 0, 0);
    header->addWidget(new Label("strong", text("resources", "titlePanel")), 1);
    header->addWidget(closeButton);

    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(header);
    const QString all = text("resources", "titleAll");
    auto *allResourceBlockView = section(
        all, text("resources", "helpAll"),
        new ResourceRows(ResourceRows::All, &ResourceModule::getInstance().model()->resourceList, all));
    permissions::allow(allResourceBlockView, {permissions::PermissionVO::RESOURECES_ADMINISTRATION});
    column->addWidget(allResourceBlockView, 1);
    column->addWidget(section(text("resources", "titleShared"), text("resources", "helpShared"),
                              new SharedResourcesView(ResourceRows::Shared)),
                      1);
    auto *uploads = section(text("resources", "titleUploads"), text("resources", "helpUploads"),
                            new UploadingResourcesView);
    column->addWidget(uploads);
    column->addStretch();
    layout()->addWidget(new WidthChanger(this, dp(leastWidth), dp(greatestWidth)));
    layout()->addWidget(content);

    // This section is visible only while there are uploads. When another file is added, the section unfolds,
    // so that the participant sees the progress.
    const auto &files = ResourceModule::getInstance().model()->uploadingResourceList;
    auto follow = [uploads, &files, count = qsizetype(0)]() mutable {
        if (files.size() > std::exchange(count, files.size()))
            uploads->setCollapse(false);
        uploads->setHidden(files.isEmpty());
    };
    follow();
    connect(&files, &ObservableListBase::listChanged, uploads, follow);
}

void ResourceBlockView::uploadFailed(const UploadingResourceEvent &event) {
    AlertEX::show({.message = richText("resources", "messUploadError", {event.resource->name}),
                   .title = text("resources", "labelUploadError"),
                   .comesByItself = true});
}

void ResourceBlockView::paintEvent(QPaintEvent *) {
    QPainter(this).fillRect(rect(), theme::surface);
}

} // namespace palvant::desktop
