#pragma once

#include "core/modules/BasicController.h"
#include "modules/share/OwnDesktop.h"
#include "modules/share/SharedDrawings.h"

namespace palvant::share {

class BannerShareArea;
class DocumentShareArea;
struct VideoMetadata;

// Sends to the server what the participant does with the shared content, and applies what the server says. A
// command changes nothing here until the server calls all clients; only drawings and the choice of a tab or
// of a page show at once. Times are in milliseconds.
class ShareController final : public Controller<ShareModel> {
    Q_OBJECT

public:
    explicit ShareController(std::shared_ptr<ShareModel> model);

    void getData() override;
    void leaveRoom() override;

    OwnDesktop ownDesktop{*this, *model()};
    SharedDrawings drawings{*this, *model()};

    // Windows and areas.
    void addShareWindowsOnServer() { remoteCall("addNewShareWindow"); }
    void createNewEmptyArea(const QString &windowId);
    void areaTypeChoose(const AbstractShareArea &area, const QString &type, const QString &windowId);
    void createArea(const AbstractShareArea &area, const std::function<void(bool isAccepted)> &answered);
    // Asks for a window, and calls the function with the window's first area.
    void openWindow(const std::function<void(const AbstractShareArea &)> &opened,
                    const std::function<void()> &refused = {});
    void setActiveAreaOnServer(const QString &windowId, const QString &areaId);
    // closeWindow() and closeArea() ask the participant first if drawings would be lost.
    void closeWindow(const QString &windowId);
    void closeArea(const QString &windowId, const QString &areaId);
    void removeAreaOnServer(const QString &windowId, const QString &areaId,
                            const std::function<void(bool isAccepted)> &answered);
    void changeAreaParameterOnServer(const QString &areaId, const QString &name, const QVariant &value);
    void updateBannerArea(const BannerShareArea &area, const std::function<void(bool isAccepted)> &answered);
    // Both show the first of the resources: resourceSelected() in the place of the area, and
    // resourceSelectFromBlock() in a new area. If there are several windows, this one emits windowWanted().
    void resourceSelected(const QStringList &resourceIds, const AbstractShareArea &area);
    void resourceSelectFromBlock(const QStringList &resourceIds, const QPoint &point);

    // Pages, and the pointer on them. Each page has a block to draw on.
    void setPageOnServer(const QString &areaId, int page);
    void addNewBlocksOnServer(const QString &areaId, const std::vector<BlockPointer> &blocks);
    void sendCursorData(const CursorModelVO &cursor);

    // Videos that the server plays.
    void serverPlay(const QString &areaId) { remoteCall("playVideo", {areaId}); }
    void serverPause(const QString &areaId) { remoteCall("pauseVideo", {areaId}); }
    void serverSeek(const QString &areaId, double position) { remoteCall("seekVideo", {areaId, position}); }
    void getVideoOffset(const QString &areaId);
    // The callback gets a null pointer if the server can't answer.
    void getVideoMetaData(const std::function<void(const std::shared_ptr<VideoMetadata> &)> &callback,
                          const QString &areaId, const QString &fileType);

    // Linked videos.
    void serverPlayExternal(const QString &areaId) { remoteCall("playExternalVideo", {areaId}); }
    void serverPauseExternal(const QString &areaId, int position);
    void serverSeekExternal(const QString &areaId, int position);
    // For a replay, which keeps all linked videos in step with the recording.
    void playAllExternalVideo(bool noPlay);
    void pauseAllExternalVideo();
    void seekAllExternalVideo();

    // Desktops.
    void requestFullImage(const QString &userId);
    void changeDesktopUserOnServer(const QString &areaId, const QString &userId);
    void desktopSuspendOnServer(const QString &areaId, bool suspend);
    void receiveOwnTranslationOnServer(const QString &areaId, bool receive);

signals:
    // There are several windows that could show the resources. The receiver has to ask the participant, at
    // this point of the screen, and then to call resourceSelected().
    void windowWanted(const QStringList &resourceIds, const QPoint &point);
    // The participant has shared a resource, and wants to see it now.
    void shared();

private:
    friend class SharedDrawings; // it has commands and callbacks of its own

    void connectionClosed(const ConnectionEvent &event) override;
    void revealWindow(const QString &windowId);
    void confirmLoss(const std::vector<AreaPointer> &areas, const std::function<void()> &close);

    // What the server calls.
    void addShareWindows(const QVariantList &windows, RecordTime time);
    void removeShareWindows(const QVariantList &windowIds);
    void addAreas(const QVariantList &areas, RecordTime time);
    void updateShareAreas(const QVariantList &areas, RecordTime time);
    void removeShareAreas(const QVariantList &areaIds);
    void removeArea(const QString &areaId);
    void setActiveArea(const QString &windowId, const QString &areaId);
    void setAreaHidden(const QString &areaId, bool hidden);
    void setCurrentPage(const QString &areaId, int page);
    void addNewBlocks(const QString &areaId, const QVariantList &blocks);
    void setPointer(const QVariantList &cursor);

    void playVideo(const QString &areaId, RecordTime time);
    void pauseVideo(const QString &areaId, double offset);
    void seekVideo(const QString &areaId, double offset, RecordTime time);
    void finishVideo(const QString &areaId);
    void playExternalVideo(const QString &areaId, RecordTime time);
    void pauseExternalVideo(const QString &areaId, RecordTime time);
    void seekExternalVideo(const QString &areaId, double position, RecordTime time);

    void setDesktopImageData(const QString &userId, const QByteArray &frame, RecordTime time);
    void setMouse(const QString &userId, int x, int y);
    void setDesktopTranslationUser(const QString &areaId, const QString &userId);
    void suspendDesktopTranslation(const QString &areaId, bool suspend);
};

} // namespace palvant::share
