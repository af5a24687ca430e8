#include "desktop/resources/SharedResourcesView.h"

#include "desktop/PopupManager.h"
#include "desktop/resources/AddLinkPopup.h"
#include "desktop/resources/ResourceActions.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/Menus.h"

#include <QCheckBox>
#include <QFileDialog>

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;
using resources::ResourceModel;

SharedResourcesView::SharedResourcesView(ResourceRows::Kind kind)
    : m_model(*resources::ResourceModule::getInstance().model()),
      allowUpload(new QCheckBox(text("resources", "labelAllowUpload"))) {
    auto *rows = new ResourceRows(kind, &m_model.sharedResourceList, text("resources", "titleShared"));
    connect(rows, &ResourceRows::resourceSelected, this, &SharedResourcesView::resourceSelected);
    const auto showSetting = [this] { allowUpload->setChecked(m_model.allowUpload); };
    connect(&m_model, &Record::fieldChanged, allowUpload, showSetting);
    connect(allowUpload, &QAbstractButton::clicked, this, &SharedResourcesView::toggleUpload);
    showSetting();
    allow(allowUpload, {PermissionVO::RESOURECES_ADMINISTRATION});

    auto *bar = new QHBoxLayout;
    bar->setContentsMargins(dp(theme::gap), 0, dp(theme::gap), dp(theme::gapSmall));
    bar->addWidget(createAddButton());
    bar->addStretch();
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addWidget(rows, 1);
    column->addWidget(allowUpload);
    column->addLayout(bar);
}

// Everybody sees the files and links that are added with this button.
QWidget *SharedResourcesView::createAddButton() {
    auto *button = new Button("greyButton", text("resources", "btnAddResource"));
    auto *menu = new QMenu(button);
    menu->addAction(text("resources", "menuAddFile"), this, [this] {
        connect(chooseFile(window()), &QFileDialog::fileSelected, this,
                [](const QString &path) { addFile(path, true); });
    });
    menu->addAction(text("resources", "menuAddLink"), this,
                    [] { PopupManager::getInstance().showView([] { return new AddLinkPopup(true); }); });
    openByButton(button, menu);
    allow(button, permissions::anyOf({PermissionVO::RESOURECES_ADMINISTRATION, m_model.allowUpload}));
    return button;
}

// The click has changed the check box already. It gets its old state back, and changes when the server has
// changed the setting.
void SharedResourcesView::toggleUpload() {
    allowUpload->setChecked(m_model.allowUpload);
    PVAPI::setResorceParameter(ResourceModel::ALLOW_UPLOAD, m_model.allowUpload ? "false" : "true");
}

} // namespace palvant::desktop
