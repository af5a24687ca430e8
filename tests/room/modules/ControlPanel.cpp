/*
 * Holds the windows and layouts of the room and keeps the clients' view of them in step. Requests
 * that create, move or replace windows change m_windows and announce the result through call(); a
 * client that comes later gets the same state from getViewSettings(). Layouts are stored
 * arrangements of windows, and choosing one ends in setViewSettings(), just like a rearrangement
 * by hand. The remaining handlers serve details of the room and let a client leave.
 */
#include "room/modules/ControlPanel.h"

#include "room/Room.h"

namespace palvant::room {

// The windows fill the screen: a left column 30 wide with heights of 40, 25 and 35, and the shared
// window in the other 70. The standard layout copies m_windows, so m_windows must stay declared
// before m_layouts, since members are initialized in the order of declaration. Later changes to
// the windows don't touch this copy.
ControlPanel::ControlPanel(Room &room)
    : Module(room, "controlPanel"),
      m_windows{{.name = "conferenceView", .uid = "w1", .width = 30, .height = 40},
                {.name = "usersListView", .uid = "w2", .y = 40, .width = 30, .height = 25},
                {.name = "chatView", .uid = "w3", .y = 65, .width = 30, .height = 35},
                {.name = "shareWindow", .uid = "w4", .modelId = "s1", .x = 30, .width = 70, .height = 100}},
      m_layouts{{"l1", "layoutStandard", true, m_windows}} {
    on("getViewSettings", &ControlPanel::getViewSettings);
    on("setViewSettings", &ControlPanel::setViewSettings);
    on("createViews", &ControlPanel::createViews);
    on("updateViewSettings", &ControlPanel::updateViewSettings);
    on("setActiveViewSettings", &ControlPanel::setActiveViewSettings);
    on("getUserLayouts", &ControlPanel::getUserLayouts);
    on("saveNewLayout", &ControlPanel::saveNewLayout);
    on("removeLayout", &ControlPanel::removeLayout);
    on("renameLayout", &ControlPanel::renameLayout);
    on("swapLayouts", &ControlPanel::swapLayouts);
    on("chooseLayout", &ControlPanel::chooseLayout);
    on("getLogo", &ControlPanel::getLogo);
    on("getRoomInfo", &ControlPanel::getRoomInfo);
    on("leaveConference", &ControlPanel::leaveConference);
    keepSettings({{"asynchronization", "false"}});
}

void ControlPanel::finish(const QString &message) {
    call("setFinishMessage", {message});
}

// --- Windows

std::vector<ModuleWindow> ControlPanel::getViewSettings(Client &) {
    return m_windows;
}

void ControlPanel::setViewSettings(Client &, const std::vector<ModuleWindow> &windows) {
    m_windows = windows;
    call("setViewSettings", {values(m_windows)});
}

void ControlPanel::open(const ModuleWindow &window) {
    m_windows.push_back(window);
    call("createViews", {values(std::vector{window})});
}

// Takes the first window with this model. If there is none, nothing is announced.
void ControlPanel::close(const QString &modelId) {
    const auto found = std::ranges::find(m_windows, modelId, &ModuleWindow::modelId);
    if (found == m_windows.end())
        return;
    // Clients know the window by its uid, which must be read before erase() makes the iterator
    // invalid.
    call("removeViews", {QVariant(QVariantList{found->uid})});
    m_windows.erase(found);
}

void ControlPanel::createViews(Client &, const std::vector<ModuleWindow> &windows) {
    m_windows.insert(m_windows.end(), windows.begin(), windows.end());
    call("createViews", {values(windows)});
}

void ControlPanel::updateViewSettings(Client &, const ModuleWindow &window) {
    const auto found = std::ranges::find(m_windows, window.uid, &ModuleWindow::uid);
    if (found == m_windows.end())
        throw ArgumentError("no window " + window.uid);
    *found = window;
    call("updateViewSettings", {values(window)});
}

// Only announced: m_windows doesn't record the active window, so getViewSettings() can't tell a
// later client about it.
void ControlPanel::setActiveViewSettings(Client &, const QString &uid) {
    call("setActiveViewSettings", {uid});
}

// --- Layouts: the system's own, and those that a participant has saved

std::vector<Layout> ControlPanel::getUserLayouts(Client &) {
    return m_layouts;
}

void ControlPanel::saveNewLayout(Client &, const Layout &layout) {
    m_layouts.push_back(layout);
}

void ControlPanel::removeLayout(Client &, const QString &id) {
    // Called only for its check. Without it, an unknown id would erase nothing and go unnoticed
    // instead of throwing.
    layout(id);
    std::erase_if(m_layouts, [&](const Layout &layout) { return layout.id == id; });
}

void ControlPanel::renameLayout(Client &, const QString &id, const QString &name) {
    layout(id).name = name;
}

// Exchanges the positions of two layouts in the list; ids, names and windows move together. Both
// ids are looked up before the swap, so an unknown one leaves the order as it was.
void ControlPanel::swapLayouts(Client &, const QString &first, const QString &second) {
    std::swap(layout(first), layout(second));
}

// A layout only moves windows. It doesn't open or close any.
void ControlPanel::chooseLayout(Client &client, const QString &id) {
    // Makes a test for "this window has no counterpart in that list". Windows are matched by name
    // and model together, not by uid. The list is held by reference and must outlive the test.
    const auto isMissingIn = [](const std::vector<ModuleWindow> &others) {
        return [&others](const ModuleWindow &window) {
            return std::ranges::none_of(others, [&window](const ModuleWindow &other) {
                return other.name == window.name && other.modelId == window.modelId;
            });
        };
    };
    // A copy, so that the stored layout stays complete for the next time it is chosen.
    std::vector<ModuleWindow> windows = layout(id).windows;
    // First drop what isn't open now, then add what is open but unknown to the layout, with its
    // present place. If "s1" has been closed and a window for "s2" opened since, the result is the
    // three left windows as stored, plus "s2" where it is.
    std::erase_if(windows, isMissingIn(m_windows));
    std::ranges::copy_if(m_windows, std::back_inserter(windows), isMissingIn(layout(id).windows));
    setViewSettings(client, windows);
}

// The reference points into m_layouts and is valid only until a layout is added or removed.
Layout &ControlPanel::layout(const QString &id) {
    const auto found = std::ranges::find(m_layouts, id, &Layout::id);
    if (found == m_layouts.end())
        throw ArgumentError("no layout " + id);
    return *found;
}

// --- The room

QString ControlPanel::getLogo(Client &) {
    return m_room.portal.parameters.value("logo");
}

RoomInfo ControlPanel::getRoomInfo(Client &) {
    return {"01.10.2015 12:00", "01.10.2015 14:00", "Practice", m_room.link(), "", m_room.portal.code};
}

void ControlPanel::leaveConference(Client &client) {
    client.peer()->hangUp();
}

} // namespace palvant::room
