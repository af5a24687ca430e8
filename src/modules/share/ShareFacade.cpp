#include "modules/share/ShareFacade.h"

#include "core/PlayerType.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "modules/resources/model/ResourceVO.h"
#include "modules/share/ShareModule.h"

namespace palvant {

using namespace share;

static ShareController &controller() {
    return *ShareModule::getInstance().controller();
}

static ShareModel &model() {
    return *ShareModule::getInstance().model();
}

AreaPointer PVAPI::shareGetShareAreaById(const QString &areaId) {
    return model().getShareAreaById(areaId);
}

WindowPointer PVAPI::shareGetMainWindow() {
    return model().mainWindow();
}

ObservableList<AbstractShareArea> &PVAPI::shareGetAllAreasForMobile() {
    return model().getAllAreasForMobile();
}

void PVAPI::shareAddShareWindowOnServer() {
    controller().addShareWindowsOnServer();
}

void PVAPI::shareRemoveShareWindowOnServer(const QString &windowId) {
    controller().closeWindow(windowId);
}

void PVAPI::shareCreateNewEmptyArea(const QString &windowId) {
    controller().createNewEmptyArea(windowId);
}

void PVAPI::shareAreaTypeChoose(const AbstractShareArea &area, const QString &type, const QString &windowId) {
    controller().areaTypeChoose(area, type, windowId);
}

void PVAPI::shareSetActiveAreaOnServer(const QString &windowId, const QString &areaId) {
    controller().setActiveAreaOnServer(windowId, areaId);
}

void PVAPI::shareRemoveArea(const QString &windowId, const QString &areaId) {
    controller().closeArea(windowId, areaId);
}

void PVAPI::shareChangeAreaParameterOnServer(const QString &areaId, const QString &name,
                                             const QVariant &value) {
    controller().changeAreaParameterOnServer(areaId, name, value);
}

void PVAPI::shareUpdateBannerAreaOnServer(const BannerShareArea &banner,
                                          const std::function<void(bool isAccepted)> &answered) {
    controller().updateBannerArea(banner, answered);
}

void PVAPI::shareResourceSelected(const QStringList &resourceIds, const AbstractShareArea &area) {
    controller().resourceSelected(resourceIds, area);
}

void PVAPI::shareResourceSelectFromBlock(const QStringList &resourceIds, const QPoint &point) {
    controller().resourceSelectFromBlock(resourceIds, point);
}

void PVAPI::shareSetPageOnServer(const QString &areaId, int page) {
    controller().setPageOnServer(areaId, page);
}

void PVAPI::shareAddNewBlocksOnServer(const QString &areaId, const std::vector<BlockPointer> &blocks) {
    controller().addNewBlocksOnServer(areaId, blocks);
}

void PVAPI::shareAddNewLayerOnServer(const QString &blockId, const whiteboard::LayerPointer &layer) {
    controller().drawings.addNewLayerOnServer(blockId, layer);
}

void PVAPI::shareRemoveLayerOnServer(const QString &blockId, const QString &layerId) {
    controller().drawings.removeLayerOnServer(blockId, layerId);
}

void PVAPI::shareActiveLayerChangeOnServer(const QString &blockId, const QString &layerId) {
    controller().drawings.activeLayerChangeOnServer(blockId, layerId);
}

void PVAPI::shareChangeActiveLayer(const QString &blockId, const QString &layerId) {
    controller().drawings.changeActiveLayer(blockId, layerId);
}

void PVAPI::shareClearLayerOnServer(const QString &layerId) {
    controller().drawings.clearLayerOnServer(layerId);
}

void PVAPI::shareShapeAddOnServer(const whiteboard::ShapePointer &shape, const QString &layerId) {
    controller().drawings.shapeAddOnServer(shape, layerId);
}

void PVAPI::shareShapeParamChangedOnServer(const whiteboard::ShapePointer &shape, const QString &layerId) {
    controller().drawings.shapeParamChangedOnServer(shape, layerId);
}

void PVAPI::shareRemoveShapeOnServer(const QString &layerId, const QString &shapeId) {
    controller().drawings.removeShapeOnServer(layerId, shapeId);
}

void PVAPI::shareSendCursorData(const CursorModelVO &cursor) {
    controller().sendCursorData(cursor);
}

QString PVAPI::shareGetSource(const resources::ResourceVO &resource) {
    if (PlayerType::isDesktopReplay())
        return getFilePathFromFilesDirectory(resource.convertedFileName);
    return share::ShareModule::getInstance().model()->filesAddress + resource.path;
}

void PVAPI::sharePlay(const QString &areaId) {
    controller().serverPlay(areaId);
}

void PVAPI::sharePause(const QString &areaId) {
    controller().serverPause(areaId);
}

void PVAPI::shareSeek(const QString &areaId, double position) {
    controller().serverSeek(areaId, position);
}

void PVAPI::shareGetVideoOffset(const QString &areaId) {
    controller().getVideoOffset(areaId);
}

void PVAPI::sharePlayExternal(const QString &areaId) {
    controller().serverPlayExternal(areaId);
}

void PVAPI::sharePauseExternal(const QString &areaId, int position) {
    controller().serverPauseExternal(areaId, position);
}

void PVAPI::shareSeekExternal(const QString &areaId, int position) {
    controller().serverSeekExternal(areaId, position);
}

void PVAPI::playAllExternalVideo(bool seekOnly) {
    controller().playAllExternalVideo(seekOnly);
}

void PVAPI::pauseAllExternalVideo() {
    controller().pauseAllExternalVideo();
}

void PVAPI::seekAllExternalVideo() {
    controller().seekAllExternalVideo();
}

void PVAPI::shareRequestFullImage(const QString &userId) {
    controller().requestFullImage(userId);
}

void PVAPI::shareChangeDesktopUserOnServer(const QString &areaId, const QString &userId) {
    controller().changeDesktopUserOnServer(areaId, userId);
}

void PVAPI::shareDesktopSuspendOnServer(const QString &areaId, bool suspend) {
    controller().desktopSuspendOnServer(areaId, suspend);
}

void PVAPI::shareReceiveOwnTranslationOnServer(const QString &areaId, bool receive) {
    controller().receiveOwnTranslationOnServer(areaId, receive);
}

void PVAPI::shareDesktopStart(const QString &windowId, const QString &areaId) {
    controller().ownDesktop.start(windowId, areaId);
}

void PVAPI::shareDesktopCancel() {
    controller().ownDesktop.cancel();
}

void PVAPI::desktopStop() {
    controller().ownDesktop.stop();
}

void PVAPI::shareDesktopEnd() {
    controller().ownDesktop.end();
}

ObservableList<ShareWindowVO> &ModelsFacade::getShareWindowsList() {
    return model().shareWindowsList;
}

} // namespace palvant
