#include "modules/resources/ResourceFiles.h"

#include "lib/store/Storage.h"

namespace palvant::resources {

void ResourceFiles::enterRoom(const QString &room) {
    if (std::exchange(m_room, room) == room)
        return;
    for (const File &file : std::exchange(m_files, {}))
        delete file.download;
    m_folders = {};
}

QString ResourceFiles::find(const QString &id, const QUrl &address) const {
    const File file = m_files.value(id);
    return file.address == address ? file.path : QString();
}

// Not every id can be a file name, and some could lead out of the folder. Such an id is replaced by its hash.
static QString nameOf(const QString &id) {
    static const QRegularExpression plain("^[A-Za-z0-9_-]{1,100}$");
    return id.contains(plain) ? id
                              : QCryptographicHash::hash(id.toUtf8(), QCryptographicHash::Sha256).toHex();
}

Download &ResourceFiles::fetch(const QString &id, const QUrl &address) {
    File &file = m_files[id];
    if (file.download && file.address == address)
        return *file.download;
    delete file.download;
    const auto place = [this, id](int failures) { return folder(failures).filePath(nameOf(id)); };
    file = {address, new Download(m_network, address, place, this)};
    connect(file.download, &Download::loaded, this,
            [this, id](const QString &path) { m_files[id].path = path; });
    return *file.download;
}

void ResourceFiles::drop(const QString &id) {
    if (const File file = m_files.take(id); !file.path.isNull())
        QFile::remove(file.path);
}

const QTemporaryDir &ResourceFiles::folder(int failures) {
    const std::array places{Storage::path(FOLDER), QDir::tempPath() + "/palvant-",
                            QString("/dev/shm/palvant-")};
    const std::size_t place = std::min<std::size_t>(failures, places.size() - 1);
    std::unique_ptr<QTemporaryDir> &folder = m_folders[place];
    if (!folder) {
        QDir().mkpath(Storage::path(FOLDER));
        folder = std::make_unique<QTemporaryDir>(places[place] + "XXXXXX");
    }
    return *folder;
}

} // namespace palvant::resources
