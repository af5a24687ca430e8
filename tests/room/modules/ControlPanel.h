#pragma once

#include "room/Module.h"

namespace palvant::room {

// A window of the desktop client. Its place and size are in percent.
struct ModuleWindow {
    QString name;
    bool hidden = false;
    QString uid;
    QString modelId;
    double x = 0;
    double y = 0;
    double width = 50;
    double height = 50;
    bool maximized = false;
    QString creationDate = "2015-10-01 12:00:00";
    auto fields() {
        return std::tie(name, hidden, uid, modelId, x, y, width, height, maximized, creationDate);
    }
};

struct Layout {
    QString id;
    QString name;
    bool isSystem = false;
    std::vector<ModuleWindow> windows;
    auto fields() { return std::tie(id, name, isSystem, windows); }
};

struct RoomInfo {
    QString startDate, endDate, name, guestLink, guestPassword, mobileCode;
    auto fields() { return std::tie(startDate, endDate, name, guestLink, guestPassword, mobileCode); }
};

class ControlPanel : public Module {
public:
    explicit ControlPanel(Room &room);

    // Adds a window for clients that come later.
    void add(const ModuleWindow &window) { m_windows.push_back(window); }
    // open() opens a window for everybody. close() closes the window that shows this model.
    void open(const ModuleWindow &window);
    void close(const QString &modelId);

    // Ends the meeting for everybody. The message is the key of a text, such as "webinarFinishedByTutor".
    void finish(const QString &message);

private:
    std::vector<ModuleWindow> getViewSettings(Client &client);
    void setViewSettings(Client &client, const std::vector<ModuleWindow> &windows);
    void createViews(Client &client, const std::vector<ModuleWindow> &windows);
    void updateViewSettings(Client &client, const ModuleWindow &window);
    void setActiveViewSettings(Client &client, const QString &uid);

    std::vector<Layout> getUserLayouts(Client &client);
    void saveNewLayout(Client &client, const Layout &layout);
    void removeLayout(Client &client, const QString &id);
    void renameLayout(Client &client, const QString &id, const QString &name);
    void swapLayouts(Client &client, const QString &first, const QString &second);
    void chooseLayout(Client &client, const QString &id);
    Layout &layout(const QString &id);

    QString getLogo(Client &client);
    RoomInfo getRoomInfo(Client &client);
    void leaveConference(Client &client);

    std::vector<ModuleWindow> m_windows;
    std::vector<Layout> m_layouts;
};

} // namespace palvant::room
