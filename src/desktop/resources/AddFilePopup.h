#pragma once

#include "desktop/FormDialog.h"
#include "modules/resources/ResourceModel.h"

class QCheckBox;

namespace palvant {
class RoundedTextInput;
}

namespace palvant::desktop {

// Adds a file to the room: under which name, and whether the server makes a document of it.
class AddFilePopup final : public FormDialog {
    Q_OBJECT

public:
    explicit AddFilePopup(const resources::UploadPointer &resource);

private:
    void checkLimits();
    bool isWithinLimits() const;
    void confirm() override;

    const resources::UploadPointer m_resource;
    RoundedTextInput *const userFileName;
    QCheckBox *const autoConvert;
};

} // namespace palvant::desktop
