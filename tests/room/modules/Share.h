#pragma once

#include "room/Module.h"
#include "room/modules/ShareRecords.h"

#include <QElapsedTimer>

namespace palvant::room {

// The shared content: windows with areas, and all that happens in them. What a client draws is sent to all
// other clients. Everything else is sent to all clients.
class Share : public Module {
public:
    explicit Share(Room &room);

    const std::vector<ShareWindow> &windows() const { return m_windows; }
    Area *find(const QString &areaId);

    // All these functions also tell everybody. An area without a window's id comes into the first window. If
    // there is an area with the same id already, add() replaces it.
    void open(); // opens a window that asks what to share
    void add(const Area &area);
    void remove(const QString &areaId);
    void select(const QString &areaId);
    void turnTo(const QString &areaId, int page);
    void draw(const QString &layerId, const Shape &shape);
    void point(const Pointer &pointer);
    void play(const QString &areaId);
    // The present position of a video, in milliseconds.
    int place(const Area &video) const { return video.position + played(video); }
    // A whole picture of a participant's desktop, or parts of it, as PNG files. keepDesktop() sends nothing:
    // it stores the picture that a client gets if it asks for the whole desktop.
    void keepDesktop(const QString &userId, const QSize &size, const QByteArray &file);
    void showDesktop(const QString &userId, const QSize &size, const QByteArray &file);
    void changeDesktop(const QString &userId, const std::vector<std::pair<QPoint, QByteArray>> &parts);

private:
    std::vector<ShareWindow> getSharedWindows(Client &client);
    void addNewShareWindow(Client &) { open(); }
    void removeShareWindow(Client &client, const QString &windowId);
    void createNewArea(Client &client, const Area &area);
    void updateShareArea(Client &client, const Area &area);
    void removeShareArea(Client &client, const QString &windowId, const QString &areaId);
    void setActiveArea(Client &client, const QString &windowId, const QString &areaId);

    void setCurrentPage(Client &client, const QString &areaId, int page);
    void setAreaHidden(Client &client, const QString &areaId, bool hidden);
    void setPointer(Client &client, const Pointer &pointer);
    void addNewBlocks(Client &client, const QString &areaId, const std::vector<Block> &blocks);

    void addNewLayer(Client &client, const QString &blockId, const Layer &layer);
    void removeLayer(Client &client, const QString &blockId, const QString &layerId);
    void changeActiveLayer(Client &client, const QString &blockId, const QString &layerId);
    void addShape(Client &client, const QString &layerId, const Shape &shape);
    void changeShape(Client &client, const QString &layerId, const Shape &shape);
    void removeShape(Client &client, const QString &layerId, const QString &shapeId);
    void clearLayer(Client &client, const QString &layerId);

    void playVideo(Client &, const QString &areaId) { play(areaId); }
    void pauseVideo(Client &client, const QString &areaId);
    void seekVideo(Client &client, const QString &areaId, double position);
    int getVideoOffset(Client &client, const QString &areaId);
    VideoMetadata getVideoMetadata(Client &client, const QString &areaId, const QString &fileType);
    void playExternalVideo(Client &, const QString &areaId) { play(areaId); }
    void pauseExternalVideo(Client &client, const QString &areaId, int position);
    void seekExternalVideo(Client &client, const QString &areaId, int position);

    void requestFullImage(Client &client, const QString &userId);
    void setDesktopTranslationUser(Client &client, const QString &areaId, const QString &userId);
    void setBackTranslation(Client &client, const QString &areaId, bool receive);
    void suspendDesktopTranslation(Client &client, const QString &areaId, bool suspend);

    ShareWindow &window(const QString &id);
    Area &area(const QString &id, const QStringList &types = {});
    Block &blockOf(const QString &layerId);
    Layer &layer(const QString &id);
    void eraseShape(const QString &layerId, const QString &shapeId);

    // For how long a video has played since its position was stored, in milliseconds.
    int played(const Area &video) const;
    void keepPlace(Area &video, bool isPlaying, int position);
    void finish(const QString &areaId);
    void callOthers(const Client &client, const QString &command, const QVariantList &arguments);

    std::vector<ShareWindow> m_windows;
    int m_lastId = 1;
    int m_lastBoard = 0;
    QHash<QString, QElapsedTimer> m_films; // by area: the time since its position was stored
    QHash<QString, QByteArray> m_desktops; // by participant: the latest whole picture
};

} // namespace palvant::room
