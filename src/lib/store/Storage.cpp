#include "lib/store/Storage.h"

#include "lib/log/LogUtil.h"
#include "platform/device/CommitFile.h"

#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.lib.store.Storage");

QString &chosenDirectory() {
    static QString path = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/palvant";
    return path;
}

} // namespace

const QString &Storage::directory() {
    return chosenDirectory();
}

void Storage::setDirectory(const QString &path) {
    chosenDirectory() = QDir(path).absolutePath();
}

std::optional<QByteArray> Storage::read(const QString &name) {
    QFile file(path(name));
    if (!file.exists())
        return std::nullopt;
    if (file.open(QFile::ReadOnly))
        return file.readAll();
    log.error("{0} can't be read: {1}", file.fileName(), file.errorString());
    return QByteArray();
}

bool Storage::write(const QString &name, const QByteArray &content) {
    QSaveFile file(path(name));
    const bool isWritten = QDir().mkpath(directory()) && file.open(QFile::WriteOnly) &&
                           file.setPermissions(QFile::ReadOwner | QFile::WriteOwner) &&
                           file.write(content) == content.size() && commitFile(file);
    if (!isWritten)
        log.error("{0} can't be written: {1}", file.fileName(), file.errorString());
    return isWritten;
}

void Storage::putAside(const QString &name) {
    const QString damaged = path(name) + ".damaged";
    QFile::remove(damaged);
    if (QFile::rename(path(name), damaged))
        log.error("{0} is damaged and was put aside", path(name));
}

} // namespace palvant
