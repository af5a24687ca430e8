#include "desktop/resources/RenameResourcePopup.h"

#include "lib/texts/Resource.h"
#include "modules/resources/ResourceFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"

namespace palvant::desktop {

RenameResourcePopup::RenameResourcePopup(const resources::ResourcePointer &resource)
    : FormDialog("resources", "titleRename", "btnRename"), m_resource(resource),
      resourceName(new RoundedTextInput) {
    connect(resourceName, &QLineEdit::textChanged, okButton,
            [this](const QString &name) { okButton->setEnabled(!name.isEmpty()); });
    resourceName->setText(resource->name);
    add("labelName", resourceName);
    if (!resource->fileName->isEmpty()) {
        auto *file = new Label("muted");
        inEachLanguage(file, [=] { file->setText(text("resources", "labelFile", {resource->fileName})); });
        add(file);
    }
    connect(this, &PopUp::opened, resourceName, [this] { resourceName->invite(); });
}

void RenameResourcePopup::confirm() {
    PVAPI::renameResource(m_resource->id, resourceName->text());
}

} // namespace palvant::desktop
