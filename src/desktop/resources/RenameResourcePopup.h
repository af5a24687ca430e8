#pragma once

#include "desktop/FormDialog.h"
#include "modules/resources/ResourceModel.h"

namespace palvant {
class RoundedTextInput;
}

namespace palvant::desktop {

// The dialog that renames a file or a link of the room.
class RenameResourcePopup final : public FormDialog {
    Q_OBJECT

public:
    explicit RenameResourcePopup(const resources::ResourcePointer &resource);

private:
    void confirm() override;

    const resources::ResourcePointer m_resource;
    RoundedTextInput *const resourceName;
};

} // namespace palvant::desktop
