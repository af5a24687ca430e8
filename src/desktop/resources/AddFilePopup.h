#pragma once

#include "desktop/FormDialog.h"
#include "modules/resources/ResourceModel.h"

class QCheckBox;

namespace palvant {
class Label;
class RoundedTextInput;
} // namespace palvant

namespace palvant::desktop {

// The dialog that adds a file to the room. The participant chooses a name for it, and whether the server
// converts it into a document that the room can show.
class AddFilePopup final : public FormDialog {
    Q_OBJECT

public:
    explicit AddFilePopup(const resources::UploadPointer &resource);

private:
    void showFile();
    void takeAnother(const QString &path);
    void checkLimits();
    bool isWithinLimits() const;
    void confirm() override;

    resources::UploadPointer m_resource;
    Label *const fileName;
    RoundedTextInput *const userFileName;
    QCheckBox *const autoConvert;
};

} // namespace palvant::desktop
