#pragma once

#include "modules/resources/Download.h"

#include <QTemporaryDir>

namespace palvant::resources {

// The room's files on this device. Each file is downloaded once, into a folder that only this user can read.
class ResourceFiles final : public QObject {
    Q_OBJECT

public:
    // The folder in which each room has its own temporary folder. If the program is killed, the room's folder
    // stays there until the next start. If a file can't be stored there, because the user's home is full or
    // read-only, the system's folder for temporary files is used, and if the same disk holds it, the memory.
    static inline const QString FOLDER = "shared/";

    // If this is another room than before, the files of the former room are deleted.
    void enterRoom(const QString &room);

    // The path of this resource's file, if it was downloaded from this address; otherwise a null text.
    QString find(const QString &id, const QUrl &address) const;
    // Downloads the file. The download goes on even if the view that has asked for it is gone. If the file is
    // being downloaded already, this returns the same download.
    Download &fetch(const QString &id, const QUrl &address);
    // Call this if the file can't be read. It is deleted, and the next view that needs it downloads it again.
    void drop(const QString &id);

private:
    struct File {
        QUrl address;
        QPointer<Download> download{}; // while the file is being downloaded
        QString path{};                // null until the file is here
    };

    const QTemporaryDir &folder(int failures);

    QNetworkAccessManager m_network;
    QString m_room;
    std::array<std::unique_ptr<QTemporaryDir>, 3> m_folders;
    QHash<QString, File> m_files;
};

} // namespace palvant::resources
