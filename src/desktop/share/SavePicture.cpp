#include "desktop/share/SavePicture.h"

#include "desktop/SaveDialog.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "platform/device/CommitFile.h"

#include <QFileInfo>
#include <QImageWriter>
#include <QSaveFile>

namespace palvant::desktop {

// Adds ".png" if the path has no ending of a picture format. The dialog has not asked whether a file with
// this new name may be overwritten, so the name gets a number if there is one.
static QString withEnding(const QString &path) {
    if (QImageWriter::supportedImageFormats().contains(QFileInfo(path).suffix().toLower().toLatin1()))
        return path;
    QString free = path + ".png";
    for (int number = 2; QFileInfo::exists(free); ++number)
        free = path + QString(" (%1).png").arg(number);
    return free;
}

void savePicture(QWidget *parent, const QString &name, const QImage &picture) {
    const auto save = [picture](const QString &chosen) {
        const QString path = withEnding(chosen);
        // A QImageWriter alone doesn't tell when the end of the picture finds no room on the disk.
        QSaveFile file(path);
        QImageWriter writer(&file, QFileInfo(path).suffix().toLatin1());
        if (!file.open(QFile::WriteOnly) || !writer.write(picture) || !commitFile(file))
            AlertEX::show(
                {.message = richText("resources", "messDownloadError", {QFileInfo(path).fileName()}),
                 .title = text("resources", "labelDownloadError")});
    };
    saveAs(parent, text("share", "tipSavePage"), name, save, "png");
}

} // namespace palvant::desktop
