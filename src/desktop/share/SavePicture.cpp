#include "desktop/share/SavePicture.h"

#include "desktop/SaveDialog.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"

#include <QFileInfo>
#include <QImageWriter>

namespace palvant::desktop {

// The dialog has asked about other files of the chosen name, not of the one that is made of it here.
static QString withEnding(const QString &path) {
    if (QImageWriter::supportedImageFormats().contains(QFileInfo(path).suffix().toLower().toLatin1()))
        return path;
    QString free = path + ".png";
    for (int number = 2; QFileInfo::exists(free); ++number)
        free = path + QString(" (%1).png").arg(number);
    return free;
}

void savePicture(QWidget *parent, const QString &name, const QImage &picture) {
    const auto save = [picture](const QString &path) {
        QImageWriter writer(withEnding(path));
        if (!writer.write(picture))
            AlertEX::show(
                {.message = richText("resources", "messDownloadError", {QFileInfo(path).fileName()}),
                 .title = text("resources", "labelDownloadError")});
    };
    saveAs(parent, text("share", "tipSavePage"), name, save, "png");
}

} // namespace palvant::desktop
