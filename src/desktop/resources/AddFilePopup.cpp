#include "desktop/resources/AddFilePopup.h"

#include "desktop/resources/ResourceActions.h"
#include "lib/texts/Resource.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"

#include <QCheckBox>
#include <QFileDialog>

namespace palvant::desktop {

static constexpr int longestName = 255;
static constexpr double mega = 1 << 20;

AddFilePopup::AddFilePopup(const resources::UploadPointer &resource)
    : FormDialog("resources", "titleAddFile", "btnUpload"), m_resource(resource),
      fileName(new Label("muted")), userFileName(new RoundedTextInput), autoConvert(new QCheckBox) {
    auto *another = new Button("borderlessButton");
    inEachLanguage(this, [=, this] {
        another->setText(text("resources", "btnAnotherFile"));
        autoConvert->setText(text("resources", "labelAutoConvert"));
    });
    auto *file = new QWidget;
    auto *row = new QHBoxLayout(file);
    row->setContentsMargins(0, 0, 0, 0);
    row->addWidget(fileName, 1);
    row->addWidget(another);
    userFileName->setMaxLength(longestName);
    add(file);
    add("labelFileName", userFileName);
    add(autoConvert);

    connect(another, &QAbstractButton::clicked, this, [this] {
        connect(chooseFile(window()), &QFileDialog::fileSelected, this, &AddFilePopup::takeAnother);
    });
    connect(userFileName, &QLineEdit::textChanged, okButton,
            [this](const QString &name) { okButton->setEnabled(!name.isEmpty()); });
    connect(autoConvert, &QCheckBox::toggled, this, &AddFilePopup::checkLimits);
    connect(this, &PopUp::opened, this, [this] {
        userFileName->invite();
        autoConvert->setChecked(true);
    });
    showFile();
}

void AddFilePopup::showFile() {
    const QString name = m_resource->fileRef->name();
    fileName->setText(name);
    userFileName->setText(name.left(longestName));
}

void AddFilePopup::takeAnother(const QString &path) {
    const resources::UploadPointer resource = fileAt(path);
    if (!resource)
        return;
    resource->shared = m_resource->shared;
    m_resource = resource;
    showFile();
    autoConvert->setChecked(true);
    checkLimits();
}

void AddFilePopup::checkLimits() {
    if (!autoConvert->isChecked() || isWithinLimits())
        return;
    autoConvert->setChecked(false);
    tellLimits();
}

bool AddFilePopup::isWithinLimits() const {
    const auto limits = resources::ResourceModule::getInstance().model()->fileLimitations();
    if (!limits)
        return true; // then the server decides
    const QString extension = m_resource->fileRef->name().section('.', -1).toLower();
    const auto size = double(m_resource->fileRef->size());
    return !extension.isEmpty() && limits->fileExtensions.contains(extension) && size > 0 &&
           (limits->fileSize < 0 || size / mega <= limits->fileSize);
}

void AddFilePopup::confirm() {
    m_resource->name = userFileName->text();
    m_resource->autoConvert = autoConvert->isChecked();
    PVAPI::uploadResource(m_resource);
}

} // namespace palvant::desktop
