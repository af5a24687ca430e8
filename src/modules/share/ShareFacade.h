#pragma once

#include "lib/records/ObservableList.h"

#include <QPoint>

namespace palvant::resources {
class ResourceVO;
}

namespace palvant {

namespace whiteboard {
class BlockModel;
class LayerModel;
class ShapeModel;
} // namespace whiteboard

namespace share {
class AbstractShareArea;
class BannerShareArea;
class CursorModelVO;
class ShareWindowVO;
} // namespace share

namespace PVAPI {

// A command changes nothing here until the server calls all clients. Only drawings and the choice of an area
// show at once.
// Times are in milliseconds.

void shareAddShareWindowOnServer();
// Before a window or an area is closed, the participant is asked if drawings would be lost.
void shareRemoveShareWindowOnServer(const QString &windowId);

std::shared_ptr<share::AbstractShareArea> shareGetShareAreaById(const QString &areaId);
// The window that the room looks at, and its areas: a phone shows no other. Without a window, a null pointer
// and an empty list.
std::shared_ptr<share::ShareWindowVO> shareGetMainWindow();
ObservableList<share::AbstractShareArea> &shareGetAllAreasForMobile();
// Adds an area for which somebody has yet to choose the content.
void shareCreateNewEmptyArea(const QString &windowId);
void shareAreaTypeChoose(const share::AbstractShareArea &area, const QString &type,
                         const QString &windowId = "");
void shareSetActiveAreaOnServer(const QString &windowId, const QString &areaId);
void shareRemoveArea(const QString &windowId, const QString &areaId);
// The only parameter is "hidden".
void shareChangeAreaParameterOnServer(const QString &areaId, const QString &name, const QVariant &value);
void shareUpdateBannerAreaOnServer(const share::BannerShareArea &banner,
                                   const std::function<void(bool isAccepted)> &answered);
// Both show the first of these files or links: shareResourceSelected() in the place of the area,
// shareResourceSelectFromBlock() in a new one. If there are several windows, the second one asks the
// participant, at this point of the screen.
void shareResourceSelected(const QStringList &resourceIds, const share::AbstractShareArea &area);
void shareResourceSelectFromBlock(const QStringList &resourceIds, const QPoint &point);

void shareSetPageOnServer(const QString &areaId, int page); // from 0 on
void shareAddNewBlocksOnServer(const QString &areaId,
                               const std::vector<std::shared_ptr<whiteboard::BlockModel>> &blocks = {});
void shareAddNewLayerOnServer(const QString &blockId, const std::shared_ptr<whiteboard::LayerModel> &layer);
void shareRemoveLayerOnServer(const QString &blockId, const QString &layerId);
void shareActiveLayerChangeOnServer(const QString &blockId, const QString &layerId);
void shareChangeActiveLayer(const QString &blockId, const QString &layerId); // on this device only
void shareClearLayerOnServer(const QString &layerId);
void shareShapeAddOnServer(const std::shared_ptr<whiteboard::ShapeModel> &shape, const QString &layerId);
void shareShapeParamChangedOnServer(const std::shared_ptr<whiteboard::ShapeModel> &shape,
                                    const QString &layerId);
void shareRemoveShapeOnServer(const QString &layerId, const QString &shapeId);
void shareSendCursorData(const share::CursorModelVO &cursor);

// The address of a resource's file or, in a replay, its path beside the recording. Empty if the recording
// doesn't have the file.
QString shareGetSource(const resources::ResourceVO &resource);

// Videos that the server plays.
void sharePlay(const QString &areaId);
void sharePause(const QString &areaId);
void shareSeek(const QString &areaId, double position);
void shareGetVideoOffset(const QString &areaId); // the answer goes into the area

// Linked videos. The last three functions keep all of them in step with the recording in a replay.
void sharePlayExternal(const QString &areaId);
void sharePauseExternal(const QString &areaId, int position);
void shareSeekExternal(const QString &areaId, int position);
void playAllExternalVideo(bool seekOnly = false);
void pauseAllExternalVideo();
void seekAllExternalVideo();

// Desktops.
void shareRequestFullImage(const QString &userId);
void shareChangeDesktopUserOnServer(const QString &areaId, const QString &userId);
void shareDesktopSuspendOnServer(const QString &areaId, bool suspend);
void shareReceiveOwnTranslationOnServer(const QString &areaId, bool receive);

// The participant's own desktop, which another program on this computer sends. It appears in the given
// window, or else in the first one, and in the place of the given area if that is empty. The start takes some
// seconds, and can be cancelled.
void shareDesktopStart(const QString &windowId = {}, const QString &areaId = {});
void shareDesktopCancel();
void desktopStop();
// Call this when the participant leaves. If their desktop is shared or being started, it is stopped.
// Otherwise nothing changes: an area that a host keeps for this desktop must stay.
void shareDesktopEnd();

} // namespace PVAPI

namespace ModelsFacade {

ObservableList<share::ShareWindowVO> &getShareWindowsList();

} // namespace ModelsFacade

} // namespace palvant
