#include "desktop/resources/ResourceActions.h"

#include "desktop/PopupManager.h"
#include "desktop/SaveDialog.h"
#include "desktop/resources/AddFilePopup.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "lib/utils/URL.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceModule.h"
#include "platform/widgets/WebLink.h"

#include <QFileDialog>

namespace palvant::desktop {

using resources::ResourceVO;
using resources::UploadingResourceVO;

void openAddress(const QString &address) {
    const QString trimmed = address.trimmed();
    const QUrl url(URL(trimmed).protocol().isEmpty() ? "http://" + trimmed : trimmed);
    if (isWebLink(url))
        openWebLink(url);
    else
        AlertEX::show({.message = richText("resources", "messNoWebAddress", {trimmed}),
                       .title = text("alerts", "titleError")});
}

void downloadResource(const ResourceVO &resource, QWidget *parent) {
    if (resource.type == ResourceVO::URL)
        return openAddress(resource.originalPath);
    saveAs(parent, text("resources", "titleDownload"), resource.fileName,
           [copy = resource.clone()](const QString &path) { PVAPI::downloadResource(*copy, path); });
}

void convertResource(const ResourceVO &resource) {
    if (resource.isConvertible)
        PVAPI::convertResource(resource.id);
    else
        tellLimits();
}

void tellLimits() {
    const auto limits = resources::ResourceModule::getInstance().model()->fileLimitations();
    const bool isLimited = limits && limits->fileSize >= 0;
    AlertEX::show(
        {.message = isLimited ? text("resources", "cantConvertMessage", {QString::number(limits->fileSize)})
                              : text("resources", "cantConvertKind"),
         .title = text("resources", "alertFileTitle"),
         .okLabel = text("alerts", "btnOk")});
}

QFileDialog *chooseFile(QWidget *parent) {
    auto *dialog = new QFileDialog(parent, text("resources", "titleAddFile"));
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setFileMode(QFileDialog::ExistingFile);
    dialog->open();
    return dialog;
}

resources::UploadPointer fileAt(const QString &path) {
    const QFileInfo file(path);
    if (file.isFile() && file.isReadable())
        return std::make_shared<UploadingResourceVO>(std::make_shared<FileReference>(path));
    AlertEX::show({.message = text("alerts", "fileNotFound"), .title = text("alerts", "titleError")});
    return nullptr;
}

void addFile(const QString &path, bool shared) {
    const resources::UploadPointer resource = fileAt(path);
    if (!resource)
        return;
    resource->shared = shared;
    PopupManager::getInstance().showView([resource] { return new AddFilePopup(resource); });
}

} // namespace palvant::desktop
