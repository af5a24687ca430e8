#pragma once

#include "modules/resources/Download.h"

#include <QTemporaryDir>

namespace palvant::resources {

// The room's files on this device. Each is fetched once, into a folder that only this user gets into.
class ResourceFiles final : public QObject {
    Q_OBJECT

public:
    // In here, each room has a folder of its own. A program that was killed leaves it.
    static inline const QString FOLDER = "shared/";

    // Those of another room go.
    void enterRoom(const QString &room);

    // The file of that resource, as it was at this address; null while it isn't here.
    QString find(const QString &id, const QUrl &address) const;
    // Brings it here, whoever still waits for it by then. One that is under way is not asked for twice.
    Download &fetch(const QString &id, const QUrl &address);
    // It can't be read: whoever wants it next fetches it anew.
    void drop(const QString &id);

private:
    struct File {
        QUrl address;
        QPointer<Download> download{}; // while it is under way
        bool isHere = false;
    };

    QString pathOf(const QString &id) const;

    QNetworkAccessManager m_network;
    QString m_room;
    std::unique_ptr<QTemporaryDir> m_folder;
    QHash<QString, File> m_files;
};

} // namespace palvant::resources
