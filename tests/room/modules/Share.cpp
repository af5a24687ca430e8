#include "room/modules/Share.h"

#include "room/Room.h"

#include <QDataStream>
#include <QTimer>

namespace palvant::room {

Share::Share(Room &room) : Module(room, "share"), m_windows{{.id = "s1"}} {
    on("getSharedWindows", &Share::getSharedWindows);
    on("addNewShareWindow", &Share::addNewShareWindow);
    on("removeShareWindow", &Share::removeShareWindow);
    on("createNewArea", &Share::createNewArea);
    on("updateShareArea", &Share::updateShareArea);
    on("removeShareArea", &Share::removeShareArea);
    on("setActiveArea", &Share::setActiveArea);
    on("setCurrentPage", &Share::setCurrentPage);
    on("setAreaHidden", &Share::setAreaHidden);
    on("setPointer", &Share::setPointer);
    on("addNewBlocks", &Share::addNewBlocks);
    on("addNewLayer", &Share::addNewLayer);
    on("removeLayer", &Share::removeLayer);
    on("changeActiveLayer", &Share::changeActiveLayer);
    on("addShape", &Share::addShape);
    on("changeShape", &Share::changeShape);
    on("removeShape", &Share::removeShape);
    on("clearLayer", &Share::clearLayer);
    on("playVideo", &Share::playVideo);
    on("pauseVideo", &Share::pauseVideo);
    on("seekVideo", &Share::seekVideo);
    on("getVideoOffset", &Share::getVideoOffset);
    on("getVideoMetadata", &Share::getVideoMetadata);
    on("playExternalVideo", &Share::playExternalVideo);
    on("pauseExternalVideo", &Share::pauseExternalVideo);
    on("seekExternalVideo", &Share::seekExternalVideo);
    on("requestFullImage", &Share::requestFullImage);
    on("setDesktopTranslationUser", &Share::setDesktopTranslationUser);
    on("setBackTranslation", &Share::setBackTranslation);
    on("suspendDesktopTranslation", &Share::suspendDesktopTranslation);
}

// --- Windows

// In a client that comes later, linked videos begin at their present position.
std::vector<ShareWindow> Share::getSharedWindows(Client &) {
    std::vector<ShareWindow> now = m_windows;
    for (ShareWindow &window : now) {
        for (Area &area : window.areas) {
            if (area.type == Area::LINKED_VIDEO)
                area.position = place(area);
        }
    }
    return now;
}

void Share::open() {
    const QString id = QString("s%1").arg(++m_lastId);
    const Area choice{.type = Area::CHOICE, .id = id + "-area", .windowId = id};
    m_windows.push_back({.id = id, .areas = {choice}, .selectedAreaId = choice.id});
    call("addShareWindows", {values(std::vector{m_windows.back()})});
    m_room.controlPanel.open({.name = "shareWindow",
                              .uid = "w-" + id,
                              .modelId = id,
                              .x = 40,
                              .y = 20,
                              .width = 50,
                              .height = 60});
}

void Share::removeShareWindow(Client &, const QString &windowId) {
    window(windowId);
    std::erase_if(m_windows, [&](const ShareWindow &window) { return window.id == windowId; });
    call("removeShareWindows", {values(std::vector{windowId})});
    m_room.controlPanel.close(windowId);
}

// --- Areas

void Share::add(const Area &area) {
    Area added = area;
    if (added.windowId.isEmpty())
        added.windowId = m_windows.at(0).id;
    added.pointer.areaId = added.id;
    if (added.type == Area::WHITEBOARD && added.index == 0)
        added.index = ++m_lastBoard;
    if ((added.type == Area::WHITEBOARD || added.type == Area::DOCUMENT) && added.blocks.empty())
        added.blocks = {Block::page(0, added.id + "-layer")};
    m_films[added.id].start();
    if (Area *held = find(added.id)) {
        *held = added;
        call("updateShareAreas", {values(std::vector{added})});
        return;
    }
    ShareWindow &target = window(added.windowId);
    target.areas.push_back(added);
    target.selectedAreaId = added.id;
    call("addAreas", {values(std::vector{added})});
}

void Share::remove(const QString &areaId) {
    ShareWindow &target = window(area(areaId).windowId);
    std::erase_if(target.areas, [&](const Area &area) { return area.id == areaId; });
    call("removeShareAreas", {values(std::vector{areaId})});
    if (target.selectedAreaId != areaId)
        return;
    target.selectedAreaId = target.areas.empty() ? "" : target.areas.back().id;
    call("setActiveArea", {target.id, target.selectedAreaId});
}

void Share::select(const QString &areaId) {
    ShareWindow &target = window(area(areaId).windowId);
    target.selectedAreaId = areaId;
    call("setActiveArea", {target.id, areaId});
}

void Share::createNewArea(Client &, const Area &area) {
    Area added = area;
    const Area file; // clients don't know the size and the duration of a video
    added.width = file.width;
    added.height = file.height;
    added.duration = file.duration;
    add(added);
}

void Share::updateShareArea(Client &, const Area &changed) {
    area(changed.id, {changed.type});
    add(changed);
}

void Share::removeShareArea(Client &, const QString &windowId, const QString &areaId) {
    if (area(areaId).windowId != windowId)
        throw ArgumentError("the area is in another window");
    remove(areaId);
}

void Share::setActiveArea(Client &, const QString &windowId, const QString &areaId) {
    if (area(areaId).windowId != windowId)
        throw ArgumentError("the area is in another window");
    select(areaId);
}

// --- Pages

void Share::turnTo(const QString &areaId, int page) {
    area(areaId, {Area::DOCUMENT}).page = page;
    call("setCurrentPage", {areaId, page});
}

void Share::setCurrentPage(Client &, const QString &areaId, int page) {
    turnTo(areaId, page);
}

void Share::setAreaHidden(Client &, const QString &areaId, bool hidden) {
    area(areaId, {Area::DOCUMENT}).isHidden = hidden;
    call("setAreaHidden", {areaId, hidden});
}

void Share::point(const Pointer &pointer) {
    area(pointer.areaId, {Area::WHITEBOARD, Area::DOCUMENT}).pointer = pointer;
    call("setPointer", {values(pointer)});
}

void Share::setPointer(Client &, const Pointer &pointer) {
    point(pointer);
}

void Share::addNewBlocks(Client &, const QString &areaId, const std::vector<Block> &blocks) {
    std::vector<Block> &held = area(areaId, {Area::WHITEBOARD, Area::DOCUMENT}).blocks;
    held.insert(held.end(), blocks.begin(), blocks.end());
    call("addNewBlocks", {areaId, values(blocks)});
}

// --- Drawings

void Share::draw(const QString &layerId, const Shape &shape) {
    layer(layerId).shapes.push_back(shape);
    call("addShape", {layerId, values(shape)});
}

// The client sends only the number of the page as the id of the block. If several areas have such a block,
// the one in the selected area is meant.
void Share::addNewLayer(Client &client, const QString &blockId, const Layer &layer) {
    for (const bool isSelected : {true, false}) {
        for (ShareWindow &window : m_windows) {
            for (Area &area : window.areas) {
                const auto block = std::ranges::find(area.blocks, blockId, &Block::id);
                if (block == area.blocks.end() || (isSelected && area.id != window.selectedAreaId))
                    continue;
                block->layers.push_back(layer);
                return callOthers(client, "addNewLayer", {blockId, values(layer)});
            }
        }
    }
    throw ArgumentError("no block " + blockId);
}

void Share::removeLayer(Client &client, const QString &blockId, const QString &layerId) {
    std::erase_if(blockOf(layerId).layers, [&](const Layer &layer) { return layer.id == layerId; });
    callOthers(client, "removeLayer", {blockId, layerId});
}

void Share::changeActiveLayer(Client &client, const QString &blockId, const QString &layerId) {
    blockOf(layerId).activeLayerId = layerId;
    callOthers(client, "changeActiveLayer", {blockId, layerId});
}

void Share::addShape(Client &client, const QString &layerId, const Shape &shape) {
    layer(layerId).shapes.push_back(shape);
    callOthers(client, "addShape", {layerId, values(shape)});
}

void Share::changeShape(Client &client, const QString &layerId, const Shape &shape) {
    eraseShape(layerId, shape.id);
    layer(layerId).shapes.push_back(shape);
    callOthers(client, "changeShape", {layerId, values(shape)});
}

void Share::removeShape(Client &client, const QString &layerId, const QString &shapeId) {
    eraseShape(layerId, shapeId);
    callOthers(client, "removeShape", {layerId, shapeId});
}

void Share::clearLayer(Client &client, const QString &layerId) {
    layer(layerId).shapes.clear();
    callOthers(client, "clearLayer", {layerId});
}

// --- Videos

void Share::play(const QString &areaId) {
    Area &video = area(areaId, {Area::VIDEO, Area::LINKED_VIDEO});
    keepPlace(video, true, place(video));
    call(video.type == Area::VIDEO ? "playVideo" : "playExternalVideo", {areaId});
}

void Share::pauseVideo(Client &, const QString &areaId) {
    Area &video = area(areaId, {Area::VIDEO});
    keepPlace(video, false, place(video));
    call("pauseVideo", {areaId, video.position});
}

void Share::seekVideo(Client &, const QString &areaId, double position) {
    Area &video = area(areaId, {Area::VIDEO});
    keepPlace(video, video.isPlaying, int(position));
    call("seekVideo", {areaId, video.position});
}

int Share::getVideoOffset(Client &, const QString &areaId) {
    return played(area(areaId, {Area::VIDEO}));
}

VideoMetadata Share::getVideoMetadata(Client &, const QString &areaId, const QString &) {
    const Area &video = area(areaId, {Area::VIDEO});
    return {double(video.duration), video.width, video.height};
}

void Share::pauseExternalVideo(Client &, const QString &areaId, int position) {
    keepPlace(area(areaId, {Area::LINKED_VIDEO}), false, position);
    call("pauseExternalVideo", {areaId});
}

void Share::seekExternalVideo(Client &, const QString &areaId, int position) {
    Area &video = area(areaId, {Area::LINKED_VIDEO});
    keepPlace(video, video.isPlaying, position);
    call("seekExternalVideo", {areaId, position});
}

int Share::played(const Area &video) const {
    return video.isPlaying ? int(m_films.value(video.id).elapsed()) : 0;
}

void Share::keepPlace(Area &video, bool isPlaying, int position) {
    video.isPlaying = isPlaying;
    video.position = position;
    m_films[video.id].start();
    if (isPlaying && video.type == Area::VIDEO)
        QTimer::singleShot(std::max(0, video.duration * 1000 - position), Qt::PreciseTimer, &m_room,
                           [this, id = video.id] { finish(id); });
}

// The end of a video. Nothing happens if somebody has paused it or changed its position in the meantime.
void Share::finish(const QString &areaId) {
    Area *video = find(areaId);
    if (!video || !video->isPlaying || place(*video) < video->duration * 1000 - 100)
        return;
    keepPlace(*video, false, 0);
    call("finishVideo", {areaId});
}

// --- Desktops

void Share::keepDesktop(const QString &userId, const QSize &size, const QByteArray &file) {
    QByteArray frame;
    QDataStream out(&frame, QDataStream::WriteOnly);
    out << qint32(-1) << qint32(size.width()) << qint32(size.height());
    m_desktops[userId] = frame + file;
}

void Share::showDesktop(const QString &userId, const QSize &size, const QByteArray &file) {
    keepDesktop(userId, size, file);
    call("setDesktopImageData", {userId, m_desktops[userId]});
}

void Share::changeDesktop(const QString &userId, const std::vector<std::pair<QPoint, QByteArray>> &parts) {
    QByteArray frame;
    QDataStream out(&frame, QDataStream::WriteOnly);
    out << qint32(0);
    for (const auto &[at, file] : parts)
        out << qint32(at.x()) << qint32(at.y()) << file; // the file's length is written, too
    call("setDesktopImageData", {userId, frame});
}

void Share::requestFullImage(Client &client, const QString &userId) {
    if (m_desktops.contains(userId))
        client.call(m_name, "setDesktopImageData", {userId, m_desktops[userId]});
}

void Share::setDesktopTranslationUser(Client &, const QString &areaId, const QString &userId) {
    area(areaId, {Area::DESKTOP, Area::STREAM_DESKTOP}).userId = userId;
    call("setDesktopTranslationUser", {areaId, userId});
}

void Share::setBackTranslation(Client &, const QString &areaId, bool) {
    area(areaId, {Area::DESKTOP, Area::STREAM_DESKTOP});
}

void Share::suspendDesktopTranslation(Client &, const QString &areaId, bool suspend) {
    area(areaId, {Area::DESKTOP, Area::STREAM_DESKTOP}).isSuspended = suspend;
    call("suspendDesktopTranslation", {areaId, suspend});
}

// --- Finding

ShareWindow &Share::window(const QString &id) {
    const auto found = std::ranges::find(m_windows, id, &ShareWindow::id);
    if (found == m_windows.end())
        throw ArgumentError("no window " + id);
    return *found;
}

Area *Share::find(const QString &areaId) {
    for (ShareWindow &window : m_windows) {
        const auto found = std::ranges::find(window.areas, areaId, &Area::id);
        if (found != window.areas.end())
            return &*found;
    }
    return nullptr;
}

Area &Share::area(const QString &id, const QStringList &types) {
    Area *found = find(id);
    if (!found || (!types.isEmpty() && !types.contains(found->type)))
        throw ArgumentError("no such area " + id);
    return *found;
}

Block &Share::blockOf(const QString &layerId) {
    for (ShareWindow &window : m_windows) {
        for (Area &area : window.areas) {
            for (Block &block : area.blocks) {
                if (std::ranges::find(block.layers, layerId, &Layer::id) != block.layers.end())
                    return block;
            }
        }
    }
    throw ArgumentError("no layer " + layerId);
}

Layer &Share::layer(const QString &id) {
    return *std::ranges::find(blockOf(id).layers, id, &Layer::id);
}

void Share::eraseShape(const QString &layerId, const QString &shapeId) {
    if (std::erase_if(layer(layerId).shapes, [&](const Shape &shape) { return shape.id == shapeId; }) == 0)
        throw ArgumentError("no shape " + shapeId);
}

void Share::callOthers(const Client &client, const QString &command, const QVariantList &arguments) {
    for (Client *other : m_room.clients()) {
        if (other != &client)
            other->call(m_name, command, arguments);
    }
}

} // namespace palvant::room
