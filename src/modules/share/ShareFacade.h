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

// What is sent shows when the server brings it, but for drawings, which are on their board already. Times are
// in milliseconds.

void shareAddShareWindowOnServer();
// Closing a window or an area asks first where drawings would be lost.
void shareRemoveShareWindowOnServer(const QString &windowId);

std::shared_ptr<share::AbstractShareArea> shareGetShareAreaById(const QString &areaId);
// Of the first window; an empty list without one.
ObservableList<share::AbstractShareArea> &shareGetAllAreasForMobile();
// Somebody is still to choose what the new one shows.
void shareCreateNewEmptyArea(const QString &windowId);
void shareAreaTypeChoose(share::AbstractShareArea &area, const QString &type, const QString &windowId = "");
void shareSetActiveAreaOnServer(const QString &windowId, const QString &areaId);
void shareSetActiveArea(const QString &windowId, const QString &areaId); // here alone
void shareRemoveArea(const QString &windowId, const QString &areaId);
// "hidden" is the one that there is.
void shareChangeAreaParameterOnServer(const QString &areaId, const QString &name, const QVariant &value);
void shareUpdateBannerAreaOnServer(const share::BannerShareArea &banner);
// Shows the first of these files or links: in place of an area, or in a new one. Where several windows could
// have it, the participant is asked at that point of the screen.
void shareResourceSelected(const QStringList &resourceIds, const share::AbstractShareArea &area);
void shareResourceSelectFromBlock(const QStringList &resourceIds, const QPoint &point);

void shareSetPageOnServer(const QString &areaId, int page); // from 0 on
void shareAddNewBlocksOnServer(const QString &areaId,
                               const std::vector<std::shared_ptr<whiteboard::BlockModel>> &blocks = {});
void shareAddNewLayerOnServer(const QString &blockId, const whiteboard::LayerModel &layer);
void shareRemoveLayerOnServer(const QString &blockId, const QString &layerId);
void shareActiveLayerChangeOnServer(const QString &blockId, const QString &layerId);
void shareChangeActiveLayer(const QString &blockId, const QString &layerId); // here alone
void shareClearLayerOnServer(const QString &layerId);
void shareShapeAddOnServer(const whiteboard::ShapeModel &shape, const QString &layerId);
void shareShapeParamChangedOnServer(const whiteboard::ShapeModel &shape, const QString &layerId);
void shareRemoveShapeOnServer(const QString &layerId, const QString &shapeId);
void shareSendCursorData(const share::CursorModelVO &cursor);

// Where the file of a resource is: at the room's address, or beside the recording that is replayed. Empty
// when that doesn't hold it.
QString shareGetSource(const resources::ResourceVO &resource);

// Videos that the server plays.
void sharePlay(const QString &areaId);
void sharePause(const QString &areaId);
void shareSeek(const QString &areaId, double position);
void shareGetVideoOffset(const QString &areaId); // the answer goes into the area

// Linked videos. A replay keeps all of them in step.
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

// The own desktop, which a program beside this one sends. It appears in that window, in the place of that
// area; without them, where there is room. It takes its time to start, and can be cancelled until then.
void shareDesktopStart(const QString &windowId = {}, const QString &areaId = {});
void shareDesktopCancel();
void desktopStop();
// When the participant leaves. A place that a host keeps for their desktop stays, unless it is in use.
void shareDesktopEnd();

} // namespace PVAPI

namespace ModelsFacade {

ObservableList<share::ShareWindowVO> &getShareWindowsList();

} // namespace ModelsFacade

} // namespace palvant
