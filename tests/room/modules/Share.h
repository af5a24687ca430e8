#pragma once

#include "room/Module.h"

namespace palvant::room {

// One tab of a window. What follows its head depends on its type.
struct Area {
    QString type;
    QString id;
    QString name;
    QString windowId;
    QVariantList rest;
    auto fields() { return std::tie(type, id, name, windowId, rest); }
};

struct ShareWindow {
    QString id;
    QString lockUserId;
    std::vector<Area> areas;
    QString selectedAreaId;
    bool visible = true;
    auto fields() { return std::tie(id, lockUserId, areas, selectedAreaId, visible); }
};

struct VideoMetadata {
    double duration = 0;
    int width = 0;
    int height = 0;
    auto fields() { return std::tie(duration, width, height); }
};

// The shared content: windows with areas. Drawings and videos are not kept yet.
class Share : public Module {
public:
    explicit Share(Room &room);

    // A whiteboard with nothing on it.
    static Area whiteboard(const QString &id, const QString &windowId, int number);

    // Everybody is told, and sees it.
    void add(const Area &area);

private:
    std::vector<ShareWindow> getSharedWindows(Client &client);
    void addNewShareWindow(Client &client);
    void removeShareWindow(Client &client, const QString &windowId);
    void createNewArea(Client &client, const Area &area);
    void updateShareArea(Client &client, const Area &area);
    void removeShareArea(Client &client, const QString &windowId, const QString &areaId);
    void setActiveArea(Client &client, const QString &windowId, const QString &areaId);
    void setCurrentPage(Client &client, const QString &areaId, int page);
    void setAreaHidden(Client &client, const QString &areaId, bool hidden);
    void setPointer(Client &client, const QVariantList &pointer);
    int getVideoOffset(Client &client, const QString &areaId);
    VideoMetadata getVideoMetadata(Client &client, const QString &areaId, const QString &fileType);

    ShareWindow &window(const QString &id);
    Area *find(const QString &areaId);
    Area &document(const QString &areaId);

    std::vector<ShareWindow> m_windows;
    int m_lastId = 1;
};

} // namespace palvant::room
