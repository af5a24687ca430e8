#include "desktop/resources/ResourcePopupView.h"

#include "desktop/resources/SharedResourcesView.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/resources/ResourceModule.h"
#include "modules/share/ShareFacade.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/PanelClosable.h"

namespace palvant::desktop {

using resources::ResourcePointer;

static constexpr QSize usualSize{640, 480};

ResourcePopupView::ResourcePopupView(const share::AreaPointer &selectedArea)
    : PopupGroupExtended(text("resources", "titleChoose")) {
    resize(usualSize);
    const QString all = text("resources", "titleAll");
    auto *allRows = new ResourceRows(ResourceRows::AllChoice,
                                     &resources::ResourceModule::getInstance().model()->resourceList, all);
    auto *allResourceView = new PanelClosable(all, allRows);
    permissions::allow(allResourceView, {permissions::PermissionVO::RESOURECES_ADMINISTRATION});
    auto *rows = new SharedResourcesView(ResourceRows::Choice);
    auto *sharedResourcesView = new PanelClosable(text("resources", "titleShared"), rows);
    allResourceView->setCollapseEnabled(false);
    sharedResourcesView->setCollapseEnabled(false);
    auto *content = new QWidget;
    auto *columns = new QHBoxLayout(content);
    columns->setContentsMargins(0, 0, 0, 0);
    columns->setSpacing(dp(theme::gap));
    columns->addWidget(allResourceView, 1);
    columns->addWidget(sharedResourcesView, 1);
    setContent(content);
    setResizable();
    const auto choose = [this, selectedArea](const ResourcePointer &resource) {
        PVAPI::shareResourceSelected({resource->id}, *selectedArea);
        closeView();
    };
    connect(allRows, &ResourceRows::resourceSelected, this, choose);
    connect(rows, &SharedResourcesView::resourceSelected, this, choose);
}

} // namespace palvant::desktop
