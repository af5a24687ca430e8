#pragma once

#include "room/Module.h"
#include "room/Portal.h"

namespace palvant::room {

struct Resource {
    QString id;
    bool isConvertible = false;
    QString convertStatus = "notConverted";
    bool isShared = false;
    QString name;
    QString path;         // relative to the address of the files
    QString originalPath; // relative to the address of the portal, or a link
    int size = 0;         // in bytes
    QString type;
    QString userId;
    QString userName;
    QString fileName;
    QString convertedFileName;
    auto fields() {
        return std::tie(id, isConvertible, convertStatus, isShared, name, path, originalPath, size, type,
                        userId, userName, fileName, convertedFileName);
    }
};

struct FileLimits {
    int megabytes = 20;
    std::vector<QString> extensions{"doc", "docx", "pdf", "ppt", "pptx", "png", "jpg"};
    auto fields() { return std::tie(megabytes, extensions); }
};

class Resources : public Module {
public:
    explicit Resources(Room &room);

    // Adds a resource, and tells everybody.
    void add(const Resource &resource);

private:
    Portal::Reply upload(const Portal::Request &request);
    std::vector<Resource> getResourcesList(Client &client);
    FileLimits getResourceFileLimitations(Client &client);
    void updateResource(Client &client, const Resource &resource);
    void deleteResource(Client &client, const QString &id);
    void convertResource(Client &client, const QString &id);
    void addLinkResource(Client &client, const QString &name, const QString &address, bool shared);
    Resource &resource(const QString &id);

    std::vector<Resource> m_resources;
    int m_lastId = 0;
};

} // namespace palvant::room
