#pragma once

#include "room/Module.h"
#include "room/modules/ShareRecords.h"

#include <QElapsedTimer>

namespace palvant::room {

// The shared content: windows with areas, and all that happens in them. Drawings go to all others, everything
// else to everybody.
class Share : public Module {
public:
    explicit Share(Room &room);

    const std::vector<ShareWindow> &windows() const { return m_windows; }
    Area *find(const QString &areaId);

    // Everybody is told of each of these. An area without a window goes into the first one. In place of one
    // with the same id, it takes that one's place.
    void open(); // a window, in which somebody is to choose
    void add(const Area &area);
    void remove(const QString &areaId);
    void select(const QString &areaId);
    void turnTo(const QString &areaId, int page);
    void draw(const QString &layerId, const Shape &shape);
    void point(const Pointer &pointer);
    void play(const QString &areaId);
    // Where a video is now, in milliseconds.
    int place(const Area &video) const { return video.position + played(video); }
    // A whole picture of somebody's desktop, or parts of it, as files. Whoever asks for the whole gets the
    // one that was kept last.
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

    // How long a video has played since the room last spoke of it.
    int played(const Area &video) const;
    void keepPlace(Area &video, bool isPlaying, int position);
    void finish(const QString &areaId);
    void callOthers(const Client &client, const QString &command, const QVariantList &arguments);

    std::vector<ShareWindow> m_windows;
    int m_lastId = 1;
    int m_lastBoard = 0;
    QHash<QString, QElapsedTimer> m_films; // by area, since it plays
    QHash<QString, QByteArray> m_desktops; // the latest whole picture, by participant
};

} // namespace palvant::room
