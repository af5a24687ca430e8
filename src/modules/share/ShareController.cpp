#include "modules/share/ShareController.h"

#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/ModuleViewSettingsVO.h"
#include "modules/record/RecordFacade.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/share/model/BannerShareArea.h"
#include "modules/share/model/DesktopShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/model/ExternalVideoShareArea.h"
#include "modules/share/model/VideoShareArea.h"

#include <cmath>

namespace palvant::share {

using resources::ResourceVO;
using whiteboard::BlockModel;

namespace {

int toMilliseconds(double time) {
    return std::isfinite(time) ? int(std::clamp(time, 0.0, double(std::numeric_limits<int>::max()))) : 0;
}

// Stores at which time of the recording the server sent the positions of the linked videos.
template<class Areas>
void setRecordTime(const Areas &areas, RecordTime time) {
    for (const AreaPointer &area : areas) {
        if (const auto video = std::dynamic_pointer_cast<ExternalVideoShareArea>(area))
            video->setRecordTime(time.value_or(0));
    }
}

// Makes an area of the kind that the resource needs, which will take the place of the given area.
AreaPointer areaFor(const ResourceVO &resource, const AbstractShareArea &place) {
    AreaPointer area;
    if (resource.type == ResourceVO::VIDEO) {
        const auto video = std::make_shared<VideoShareArea>();
        video->resource = resource.id;
        area = video;
    } else if (resource.type == ResourceVO::URL && resource.convertStatus == ResourceVO::FILE_CONVERTED) {
        const auto link = std::make_shared<ExternalVideoShareArea>();
        link->resourceId = resource.id;
        area = link;
    } else {
        const auto document = std::make_shared<DocumentShareArea>();
        document->resource = resource.id;
        area = document;
    }
    area->id = place.id;
    area->shareWindowId = place.shareWindowId;
    area->name = resource.name;
    return area;
}

} // namespace

ShareController::ShareController(std::shared_ptr<ShareModel> model)
    : Controller(ModulesNames::SHARE, "org.zelvora.palvant.modules.share.ShareController", std::move(model)) {
    callback("addShareWindows", &ShareController::addShareWindows);
    callback("updateShareWindows", &ShareController::addShareWindows);
    callback("removeShareWindows", &ShareController::removeShareWindows);
    callback("addAreas", &ShareController::addAreas);
    callback("updateShareAreas", &ShareController::updateShareAreas);
    callback("removeShareAreas", &ShareController::removeShareAreas);
    callback("setActiveArea", &ShareController::setActiveArea);
    callback("setAreaHidden", &ShareController::setAreaHidden);
    callback("setCurrentPage", &ShareController::setCurrentPage);
    callback("addNewBlocks", &ShareController::addNewBlocks);
    callback("setPointer", &ShareController::setPointer);
    callback("playVideo", &ShareController::playVideo);
    callback("pauseVideo", &ShareController::pauseVideo);
    callback("seekVideo", &ShareController::seekVideo);
    callback("finishVideo", &ShareController::finishVideo);
    callback("playExternalVideo", &ShareController::playExternalVideo);
    callback("pauseExternalVideo", &ShareController::pauseExternalVideo);
    callback("seekExternalVideo", &ShareController::seekExternalVideo);
    callback("setDesktopImageData", &ShareController::setDesktopImageData);
    callback("setMouse", &ShareController::setMouse);
    callback("setDesktopTranslationUser", &ShareController::setDesktopTranslationUser);
    callback("suspendDesktopTranslation", &ShareController::suspendDesktopTranslation);
}

void ShareController::leaveRoom() {
    ownDesktop.release();
    drawings.clear();
    Controller::leaveRoom();
}

// The participant leaves the room only after reading why the meeting has ended. The desktop must not be sent
// until then.
void ShareController::connectionClosed(const ConnectionEvent &) {
    ownDesktop.release();
}

void ShareController::getData() {
    requestRecords("getSharedWindows", {},
                   [this](ParamsReader &in) { addShareWindows(in.paramsList(), {}); });
}

// --- What the participant does with windows and areas

void ShareController::createNewEmptyArea(const QString &windowId) {
    ChooseShareArea area;
    area.shareWindowId = windowId;
    remoteCall("createNewArea", {toArgument(area)});
}

void ShareController::areaTypeChoose(const AbstractShareArea &area, const QString &type,
                                     const QString &windowId) {
    const AreaPointer sent = area.clone();
    sent->type = type;
    sent->shareWindowId = windowId;
    createArea(*sent, [](bool) {});
}

void ShareController::createArea(const AbstractShareArea &area,
                                 const std::function<void(bool isAccepted)> &answered) {
    sendChange("createNewArea", {toArgument(area)}, answered);
}

void ShareController::setActiveAreaOnServer(const QString &windowId, const QString &areaId) {
    const WindowPointer window = model()->getShareWindowById(windowId);
    if (!window)
        return;
    window->selectedAreaId.change(areaId);
    sendChange("setActiveArea", {windowId, areaId}, window);
}

void ShareController::closeWindow(const QString &windowId) {
    if (const WindowPointer window = model()->getShareWindowById(windowId))
        confirmLoss({window->shareAreasList.begin(), window->shareAreasList.end()},
                    [this, windowId] { remoteCall("removeShareWindow", {windowId}); });
}

void ShareController::closeArea(const QString &windowId, const QString &areaId) {
    if (const AreaPointer area = model()->getShareAreaById(areaId))
        confirmLoss({area}, [this, windowId, areaId] { removeAreaOnServer(windowId, areaId, [](bool) {}); });
}

void ShareController::confirmLoss(const std::vector<AreaPointer> &areas, const std::function<void()> &close) {
    std::vector<AreaPointer> drawnOn;
    QStringList labels;
    for (const AreaPointer &area : areas) {
        const auto board = std::dynamic_pointer_cast<WhiteBoardShareArea>(area);
        if (!board || !board->isDrawnOn())
            continue;
        drawnOn.push_back(board);
        labels << board->label;
    }
    if (drawnOn.empty())
        return close();
    AlertEX *box = AlertEX::show({.message = richText("share", "messClearLayerAlert", {labels.join(", ")}),
                                  .title = text("share", "labelCloseAreaAlert"),
                                  .buttons = AlertEX::OK | AlertEX::CANCEL,
                                  .okLabel = text("alerts", "labelDesktopOff"),
                                  .cancelLabel = text("share", "btnCancel"),
                                  .okHandler = close});
    // If other participants close these areas first, or show something else there, the question goes away.
    const auto follow = [this, box, drawnOn] {
        if (std::ranges::none_of(drawnOn, [&](const AreaPointer &area) {
                return model()->getShareAreaById(area->id) == area;
            }))
            box->close();
    };
    connect(model(), &ShareModel::areasChanged, box, follow);
}

void ShareController::removeAreaOnServer(const QString &windowId, const QString &areaId,
                                         const std::function<void(bool isAccepted)> &answered) {
    sendChange("removeShareArea", {windowId, areaId}, answered);
}

void ShareController::changeAreaParameterOnServer(const QString &areaId, const QString &name,
                                                  const QVariant &value) {
    if (name == "hidden")
        remoteCall("setAreaHidden", {areaId, value.toBool()});
}

void ShareController::updateBannerArea(const BannerShareArea &area,
                                       const std::function<void(bool isAccepted)> &answered) {
    sendChange("updateShareArea", {toArgument(area)}, answered);
}

void ShareController::resourceSelectFromBlock(const QStringList &resourceIds, const QPoint &point) {
    if (model()->shareWindowsList.size() > 1 && !PlayerType::isMobile()) {
        emit windowWanted(resourceIds, point);
        return;
    }
    if (const WindowPointer window = model()->mainWindow()) { // at a computer, the only one
        DocumentShareArea area;
        area.shareWindowId = window->id;
        return resourceSelected(resourceIds, area);
    }
    openWindow([this, resourceIds](const AbstractShareArea &area) { resourceSelected(resourceIds, area); });
}

// When the server answers, it has already sent the new window.
void ShareController::openWindow(const std::function<void(const AbstractShareArea &)> &opened,
                                 const std::function<void()> &refused) {
    sendChange("addNewShareWindow", {}, [this, opened, refused](bool isAccepted) {
        const WindowPointer window = isAccepted ? model()->shareWindowsList.first() : nullptr;
        if (const AreaPointer area = window ? window->shareAreasList.first() : nullptr)
            opened(*area);
        else if (refused)
            refused();
    });
}

void ShareController::resourceSelected(const QStringList &resourceIds, const AbstractShareArea &place) {
    const auto resource = ModelsFacade::getResourceById(resourceIds.value(0));
    if (!resource)
        return;
    const AreaPointer area = areaFor(*resource, place);
    // While the participant was choosing, somebody else may have opened something there. It must stay.
    if (const AreaPointer held = model()->getShareAreaById(place.id); held && held->hasContent())
        area->id = Utils::newId();
    revealWindow(area->shareWindowId);
    static const QStringList drawnOn{ResourceVO::DOCUMENT, ResourceVO::PRESENTATION_P2F,
                                     ResourceVO::PRESENTATION_RAW};
    const bool getsBlock = PlayerType::isWeb() && drawnOn.contains(resource->type);
    remoteCall("createNewArea", {toArgument(*area)}, [this, getsBlock, id = area->id()](const QVariant &) {
        if (getsBlock)
            addNewBlocksOnServer(id, {std::make_shared<BlockModel>()});
    });
}

void ShareController::revealWindow(const QString &windowId) {
    const auto view = PVAPI::controlPanelGetViewSettingsByModelId(windowId);
    if (!view)
        return;
    emit shared();
    PVAPI::controlPanelSetViewHidden(*view, false);
}

// --- Pages

void ShareController::setPageOnServer(const QString &areaId, int page) {
    const auto document = model()->getShareAreaById<DocumentShareArea>(areaId);
    if (!document || document->nextPage == page)
        return;
    document->nextPage.change(page);
    const QString blockId = QString::number(page);
    if (!document->getWhiteBoardBlockById(blockId) && !document->newBlocks.contains(blockId)) {
        document->newBlocks.append(blockId);
        sendChange("addNewBlocks", {areaId, toArgument(std::vector{std::make_shared<BlockModel>(blockId)})},
                   [document, blockId](bool) { document->newBlocks.removeOne(blockId); });
    }
    sendChange("setCurrentPage", {areaId, page}, document);
}

void ShareController::addNewBlocksOnServer(const QString &areaId, const std::vector<BlockPointer> &blocks) {
    remoteCall("addNewBlocks", {areaId, toArgument(blocks)});
}

void ShareController::sendCursorData(const CursorModelVO &cursor) {
    if (PlayerType::isOnline())
        remoteCall("setPointer", {toArgument(cursor)});
}

// --- Videos

void ShareController::getVideoOffset(const QString &areaId) {
    if (!model()->getShareAreaById(areaId))
        return;
    remoteCall("getVideoOffset", {areaId}, [this, areaId](const QVariant &answer) {
        const std::optional<int> offset = toInteger(answer);
        if (!offset)
            log.error("getVideoOffset returned error {0}", answer);
        else if (const auto video = model()->getShareAreaById<VideoShareArea>(areaId))
            video->setStreamOffset(*offset);
    });
}

void ShareController::getVideoMetaData(
    const std::function<void(const std::shared_ptr<VideoMetadata> &)> &callback, const QString &areaId,
    const QString &fileType) {
    requestRecords(
        "getVideoMetadata", {areaId, fileType},
        [callback](ParamsReader &in) { callback(in.readObject<VideoMetadata>()); },
        [callback](const QVariant &) { callback(nullptr); });
}

void ShareController::serverPauseExternal(const QString &areaId, int position) {
    remoteCall("pauseExternalVideo", {areaId, position});
}

void ShareController::serverSeekExternal(const QString &areaId, int position) {
    remoteCall("seekExternalVideo", {areaId, position});
}

void ShareController::playAllExternalVideo(bool noPlay) {
    log.debug("Play all external videos");
    const double time = PVAPI::recordGetTime();
    for (const auto &video : model()->areas<ExternalVideoShareArea>()) {
        if (!video->playing) {
            video->seek(video->seekPosition / 1000.0);
            continue;
        }
        if (!noPlay && PVAPI::roomGoesOn())
            video->play();
        const double place = video->placeInReplay(time) / 1000;
        log.debug("Video id {0}. Shift={1}", video->id(), place);
        video->seek(place);
    }
}

void ShareController::pauseAllExternalVideo() {
    for (const auto &video : model()->areas<ExternalVideoShareArea>())
        video->pause();
}

void ShareController::seekAllExternalVideo() {
    const double time = PVAPI::recordGetTime();
    for (const auto &video : model()->areas<ExternalVideoShareArea>()) {
        if (video->playing)
            video->seek(video->placeInReplay(time) / 1000);
    }
}

// --- Desktops

void ShareController::requestFullImage(const QString &userId) {
    if (PlayerType::isOnline())
        remoteCall("requestFullImage", {userId});
}

void ShareController::changeDesktopUserOnServer(const QString &areaId, const QString &userId) {
    remoteCall("setDesktopTranslationUser", {areaId, userId});
}

void ShareController::desktopSuspendOnServer(const QString &areaId, bool suspend) {
    remoteCall("suspendDesktopTranslation", {areaId, suspend});
}

void ShareController::receiveOwnTranslationOnServer(const QString &areaId, bool receive) {
    remoteCall("setBackTranslation", {areaId, receive}, [this, areaId, receive](const QVariant &answer) {
        log.info("setBackTranslation returned {0}", answer);
        const auto desktop = model()->getShareAreaById<DesktopShareArea>(areaId);
        if (!desktop)
            return;
        desktop->isBackTranslation = receive;
        if (receive && desktop->type == ShareAreaTypes::DESKTOP)
            requestFullImage(desktop->userId);
    });
}

// --- What the server says of windows and areas

void ShareController::addShareWindows(const QVariantList &values, RecordTime time) {
    const auto windows = ParamsReader(values).readArray<ShareWindowVO>();
    for (const WindowPointer &window : windows)
        setRecordTime(window->shareAreasList, time);
    model()->addOrUpdateWindows(windows);
    drawings.boardsCame();
}

void ShareController::removeShareWindows(const QVariantList &windowIds) {
    for (const QString &id : ParamsReader(windowIds).readTexts())
        model()->removeWindowById(id);
}

void ShareController::addAreas(const QVariantList &values, RecordTime time) {
    const auto areas = ParamsReader(values).readArray<AbstractShareArea>();
    setRecordTime(areas, time);
    model()->addAreas(areas);
    drawings.boardsCame();
}

void ShareController::updateShareAreas(const QVariantList &values, RecordTime time) {
    const auto areas = ParamsReader(values).readArray<AbstractShareArea>();
    setRecordTime(areas, time);
    model()->updateAreas(areas);
    drawings.boardsCame();
}

void ShareController::removeShareAreas(const QVariantList &areaIds) {
    for (const QString &id : ParamsReader(areaIds).readTexts())
        removeArea(id);
}

void ShareController::removeArea(const QString &areaId) {
    for (const WindowPointer &window : model()->shareWindowsList) {
        auto &areas = window->shareAreasList;
        const AreaPointer area = window->getAreaById(areaId);
        if (!area)
            continue;
        // If the participant has chosen it a moment ago, the choice counts as refused. The others look at
        // another area, and the server needn't say so again.
        if (window->selectedAreaId == areaId)
            window->changeAnswered(window->changeSent(), false);
        // In a replay, no server selects another area.
        if (PlayerType::isReplay() && window->selectedAreaId == areaId && areas.size() > 1) {
            const qsizetype place = areas.indexOf(area);
            window->selectedAreaId = areas.at(place > 0 ? place - 1 : 1)->id;
        }
        areas.remove(area);
        return;
    }
}

void ShareController::setActiveArea(const QString &windowId, const QString &areaId) {
    if (const WindowPointer window = model()->getShareWindowById(windowId))
        window->selectedAreaId = areaId;
}

void ShareController::setAreaHidden(const QString &areaId, bool hidden) {
    if (const auto document = model()->getShareAreaById<DocumentShareArea>(areaId))
        document->hidden = hidden;
}

void ShareController::setCurrentPage(const QString &areaId, int page) {
    if (const auto document = model()->getShareAreaById<DocumentShareArea>(areaId))
        document->currentPage = page;
}

void ShareController::addNewBlocks(const QString &areaId, const QVariantList &blocks) {
    const AreaPointer area = model()->getShareAreaById(areaId);
    if (!area)
        return;
    const auto board = std::dynamic_pointer_cast<WhiteBoardShareArea>(area);
    if (!board)
        throw ArgumentError("Nobody can draw on the area " + areaId);
    board->whiteBoardBlocks.append(ParamsReader(blocks).readArray<BlockModel>());
    drawings.boardsCame();
}

void ShareController::setPointer(const QVariantList &cursor) {
    model()->setCursor(*ParamsReader(cursor).readObject<CursorModelVO>());
}

// --- What the server says of videos

void ShareController::playVideo(const QString &areaId, RecordTime) {
    if (const auto video = model()->getShareAreaById<VideoShareArea>(areaId))
        video->isPlaying = true;
}

void ShareController::pauseVideo(const QString &areaId, double offset) {
    if (const auto video = model()->getShareAreaById<VideoShareArea>(areaId)) {
        video->isPlaying = false;
        video->setOffset(toMilliseconds(offset));
    }
}

void ShareController::seekVideo(const QString &areaId, double offset, RecordTime) {
    if (const auto video = model()->getShareAreaById<VideoShareArea>(areaId)) {
        video->setOffset(toMilliseconds(offset));
        video->finished = false;
    }
}

void ShareController::finishVideo(const QString &areaId) {
    if (const auto video = model()->getShareAreaById<VideoShareArea>(areaId)) {
        video->isPlaying = false;
        video->setOffset(0);
        video->finished = true;
    }
}

void ShareController::playExternalVideo(const QString &areaId, RecordTime time) {
    if (const auto video = model()->getShareAreaById<ExternalVideoShareArea>(areaId))
        video->start(time.value_or(0));
}

void ShareController::pauseExternalVideo(const QString &areaId, RecordTime time) {
    if (const auto video = model()->getShareAreaById<ExternalVideoShareArea>(areaId))
        video->stop(time.value_or(0));
}

void ShareController::seekExternalVideo(const QString &areaId, double position, RecordTime time) {
    if (const auto video = model()->getShareAreaById<ExternalVideoShareArea>(areaId))
        video->moveTo(toMilliseconds(position), time.value_or(0));
}

// --- What the server says of desktops

void ShareController::setDesktopImageData(const QString &userId, const QByteArray &frame, RecordTime) {
    bool isWholeMissing = false;
    for (const auto &desktop : model()->areas<DesktopShareArea>()) {
        if (desktop->userId != userId || desktop->showFrame(frame) || desktop->imageRequested)
            continue;
        desktop->imageRequested = true;
        isWholeMissing = true;
    }
    if (isWholeMissing)
        requestFullImage(userId);
}

void ShareController::setMouse(const QString &userId, int x, int y) {
    for (const auto &desktop : model()->areas<DesktopShareArea>()) {
        if (desktop->userId == userId)
            desktop->setMouse({x, y});
    }
}

void ShareController::setDesktopTranslationUser(const QString &areaId, const QString &userId) {
    if (const auto desktop = model()->getShareAreaById<DesktopShareArea>(areaId)) {
        desktop->clean();
        desktop->userId = userId;
    }
}

void ShareController::suspendDesktopTranslation(const QString &areaId, bool suspend) {
    if (const auto desktop = model()->getShareAreaById<DesktopShareArea>(areaId))
        desktop->isSuspend = suspend;
}

} // namespace palvant::share
