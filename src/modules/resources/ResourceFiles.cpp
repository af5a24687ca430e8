#include "modules/resources/ResourceFiles.h"

#include "lib/store/Storage.h"

namespace palvant::resources {

void ResourceFiles::enterRoom(const QString &room) {
    if (std::exchange(m_room, room) == room)
        return;
    for (const File &file : std::exchange(m_files, {}))
        delete file.download;
    m_folder = nullptr;
}

QString ResourceFiles::find(const QString &id, const QUrl &address) const {
    const File file = m_files.value(id);
    return file.isHere && file.address == address ? pathOf(id) : QString();
}

Download &ResourceFiles::fetch(const QString &id, const QUrl &address) {
    if (!m_folder) {
        QDir().mkpath(Storage::path(FOLDER));
        m_folder = std::make_unique<QTemporaryDir>(Storage::path(FOLDER));
    }
    File &file = m_files[id];
    if (file.download && file.address == address)
        return *file.download;
    delete file.download;
    file = {address, new Download(m_network, address, pathOf(id), this)};
    connect(file.download, &Download::loaded, this, [this, id] { m_files[id].isHere = true; });
    return *file.download;
}

void ResourceFiles::drop(const QString &id) {
    if (m_files.remove(id))
        QFile::remove(pathOf(id));
}

// Not every id can be a file name, and some could lead out of the folder. Such an id is replaced by its hash.
QString ResourceFiles::pathOf(const QString &id) const {
    static const QRegularExpression plain("^[A-Za-z0-9_-]{1,100}$");
    const QString name =
        id.contains(plain) ? id : QCryptographicHash::hash(id.toUtf8(), QCryptographicHash::Sha256).toHex();
    return m_folder->filePath(name);
}

} // namespace palvant::resources
