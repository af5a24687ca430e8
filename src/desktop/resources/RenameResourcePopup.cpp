#include "desktop/resources/RenameResourcePopup.h"

#include "lib/texts/Resource.h"
#include "modules/resources/ResourceFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"

namespace palvant::desktop {

RenameResourcePopup::RenameResourcePopup(const resources::ResourcePointer &resource)
    : FormDialog(text("resources", "titleRename"), text("resources", "btnRename")), m_resource(resource),
      resourceName(new RoundedTextInput) {
    connect(resourceName, &QLineEdit::textChanged, okButton,
            [this](const QString &name) { okButton->setEnabled(!name.isEmpty()); });
    resourceName->setText(resource->name);
    add(new FormItem(text("resources", "labelName"), resourceName));
    if (!resource->fileName->isEmpty())
        add(new Label("muted", text("resources", "labelFile", {resource->fileName})));
    connect(this, &PopUp::opened, resourceName, [this] { resourceName->invite(); });
}

void RenameResourcePopup::confirm() {
    const auto changed = m_resource->clone();
    changed->name = resourceName->text();
    PVAPI::updateResource(*changed);
}

} // namespace palvant::desktop
