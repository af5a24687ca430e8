#include "room/modules/Share.h"

#include "room/Room.h"

namespace palvant::room {

namespace {

const QString AREAS = "org.zelvora.palvant.modules.share.model.area.";

} // namespace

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
    on("getVideoOffset", &Share::getVideoOffset);
    on("getVideoMetadata", &Share::getVideoMetadata);
    accept({"addNewBlocks", "addNewLayer", "removeLayer", "changeActiveLayer", "addShape", "changeShape",
            "removeShape", "clearLayer", "playVideo", "pauseVideo", "seekVideo", "playExternalVideo",
            "pauseExternalVideo", "seekExternalVideo", "requestFullImage", "setDesktopTranslationUser",
            "setBackTranslation"});
}

Area Share::whiteboard(const QString &id, const QString &windowId, int number) {
    const QString layer = id + "-layer";
    const QVariantList blocks{1, 1, layer, 0, "", 0, "0", layer};
    const QVariantList pointer{0.0, 0.0, false, "", id};
    return {AREAS + "WhiteBoardShareArea", id, "", windowId, blocks + pointer + QVariantList{number}};
}

void Share::add(const Area &area) {
    ShareWindow &target = window(area.windowId);
    target.areas.push_back(area);
    target.selectedAreaId = area.id;
    call("addAreas", {values(std::vector{area})});
}

// --- Windows

std::vector<ShareWindow> Share::getSharedWindows(Client &) {
    return m_windows;
}

void Share::addNewShareWindow(Client &) {
    const QString id = QString("s%1").arg(++m_lastId);
    const Area choice{AREAS + "ChooseShareArea", id + "-area", "", id, {""}};
    m_windows.push_back({id, "", {choice}, choice.id});
    call("addShareWindows", {values(std::vector{m_windows.back()})});
}

void Share::removeShareWindow(Client &, const QString &windowId) {
    window(windowId);
    std::erase_if(m_windows, [&](const ShareWindow &window) { return window.id == windowId; });
    call("removeShareWindows", {values(std::vector{windowId})});
}

// --- Areas

void Share::createNewArea(Client &client, const Area &area) {
    if (find(area.id))
        updateShareArea(client, area);
    else
        add(area);
}

void Share::updateShareArea(Client &, const Area &area) {
    Area *held = find(area.id);
    if (!held)
        throw ArgumentError("no area " + area.id);
    *held = area;
    call("updateShareAreas", {values(std::vector{area})});
}

void Share::removeShareArea(Client &client, const QString &windowId, const QString &areaId) {
    ShareWindow &target = window(windowId);
    std::erase_if(target.areas, [&](const Area &area) { return area.id == areaId; });
    call("removeShareAreas", {values(std::vector{areaId})});
    if (target.selectedAreaId == areaId)
        setActiveArea(client, windowId, target.areas.empty() ? "" : target.areas.back().id);
}

void Share::setActiveArea(Client &, const QString &windowId, const QString &areaId) {
    window(windowId).selectedAreaId = areaId;
    call("setActiveArea", {windowId, areaId});
}

// The last three values of a document are its resource, the page and whether it is hidden.
void Share::setCurrentPage(Client &, const QString &areaId, int page) {
    QVariantList &rest = document(areaId).rest;
    rest[rest.size() - 2] = page;
    call("setCurrentPage", {areaId, page});
}

void Share::setAreaHidden(Client &, const QString &areaId, bool hidden) {
    document(areaId).rest.last() = hidden;
    call("setAreaHidden", {areaId, hidden});
}

void Share::setPointer(Client &, const QVariantList &pointer) {
    call("setPointer", {QVariant(pointer)});
}

int Share::getVideoOffset(Client &, const QString &) {
    return 0;
}

VideoMetadata Share::getVideoMetadata(Client &, const QString &, const QString &) {
    return {60, 640, 360};
}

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

Area &Share::document(const QString &areaId) {
    Area *area = find(areaId);
    if (!area || area->type != AREAS + "DocumentShareArea" || area->rest.size() < 3)
        throw ArgumentError("no document " + areaId);
    return *area;
}

} // namespace palvant::room
