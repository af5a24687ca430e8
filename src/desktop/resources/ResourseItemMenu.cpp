#include "desktop/resources/ResourseItemMenu.h"

#include "desktop/PopupManager.h"
#include "desktop/resources/RenameResourcePopup.h"
#include "desktop/resources/ResourceActions.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceModule.h"
#include "modules/share/ShareFacade.h"

namespace palvant::desktop {

using permissions::allow;
using permissions::anyOf;
using permissions::PermissionVO;
using resources::ResourceVO;

static void askToRemove(const QString &id, const QString &name) {
    AlertEX::show({.message = richText("resources", "labelDeleteSourceMessage", {name}),
                   .title = text("resources", "labelDeleteSourceTitle"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("resources", "btnRemove"),
                   .cancelLabel = text("resources", "btnCancel"),
                   .okHandler = [id] { PVAPI::deleteResource(id); }});
}

ResourseItemMenu::ResourseItemMenu(const resources::ResourcePointer &resource, bool isForAdministrators,
                                   QWidget *parent)
    : QMenu(parent) {
    setAttribute(Qt::WA_DeleteOnClose);
    const QString id = resource->id;
    const auto &all = resources::ResourceModule::getInstance().model()->resourceList;
    connect(&all, &ObservableListBase::listChanged, this, [this, &all, resource] {
        if (!all.contains(resource)) // somebody has removed it
            close();
    });
    QAction *open = addAction(text("resources", "menuOpen"), this,
                              [this, id] { PVAPI::shareResourceSelectFromBlock({id}, pos()); });
    open->setEnabled(resource->isViewable() && resource->convertStatus == ResourceVO::FILE_CONVERTED);
    allow(open, {PermissionVO::SHARE_CONTENT_SHARING});
    if (resource->type == ResourceVO::URL)
        allow(addAction(text("resources", "menuOpenLink"), this,
                        [resource] { openAddress(resource->originalPath); }),
              anyOf({PermissionVO::SHARE_CONTENT_SHARING, PermissionVO::RESOURECES_DOWNLOAD}));
    else
        allow(addAction(text("resources", "menuDownload"), this,
                        [resource, parent] { downloadResource(*resource, parent->window()); }),
              {PermissionVO::RESOURECES_DOWNLOAD});
    if (!isForAdministrators)
        return;
    // In this client, the resource changes at once, before the server answers. Another host may have done the
    // same while the menu was open.
    const bool isShared = !resource->isShared;
    addAction(isShared ? text("resources", "menuShare") : text("resources", "menuUnshare"), this,
              [resource, isShared] {
                  resource->isShared.change(isShared);
                  PVAPI::setResourceShared(resource->id, isShared);
              });
    addAction(text("resources", "menuConvert"), this, [id] { PVAPI::convertResource(id); });
    addAction(text("resources", "menuRename"), this, [resource] {
        PopupManager::getInstance().showView([resource] { return new RenameResourcePopup(resource); });
    });
    addSeparator();
    addAction(text("resources", "menuRemove"), this,
              [resource] { askToRemove(resource->id, resource->name); });
}

} // namespace palvant::desktop
