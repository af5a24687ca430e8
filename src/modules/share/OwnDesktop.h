#pragma once

#include "modules/share/ShareModel.h"
#include "modules/share/companion/Companion.h"

namespace palvant::userslist {
class UserVO;
}

namespace palvant::share {

class DesktopShareArea;
class ShareController;

// Shares the participant's own desktop with the room.
//
// 1. The companion is asked to send the screen. This takes some seconds, and can be cancelled.
// 2. When it sends the screen, the server is asked for an area that shows it.
// 3. When the participant or the companion stops, the server is asked to remove that area.
//
// Nobody shall send their screen without knowing it. So the sharing also ends when an area that shows it is
// closed or gets another content, when the participant loses the right, and when they leave.
class OwnDesktop final : public QObject {
    Q_OBJECT

public:
    OwnDesktop(ShareController &controller, ShareModel &model);

    // The desktop appears in the given window, or else in the first one. If the given area is still empty by
    // then, the desktop takes its place.
    void start(const QString &windowId, const QString &areaId);
    void cancel(); // only a start
    void stop();
    // The same, but an area that a host keeps for an unused desktop stays.
    void end();
    // The same, without a word to the server: the connection to it is closed.
    void release();
    void installCompanion() { m_companion.installNewDesktop(); }
    void changeUserDesktopVersion(const QString &version) { m_model.desktopVersion = version; }

signals:
    // The participant has to start or install the companion.
    void companionMissing();

private:
    struct Place {
        QString windowId, areaId;
    };

    void openArea(bool asStream);
    void showIn(const QString &windowId, const std::shared_ptr<DesktopShareArea> &desktop);
    void refused();
    void removeAreas();
    std::vector<std::shared_ptr<DesktopShareArea>> areas() const;
    void followAreas();
    void followServer();

    ShareController &m_controller;
    ShareModel &m_model;
    Companion m_companion{m_model};
    Place m_place;         // where the desktop will appear
    QStringList m_areaIds; // of the areas that show it
    // Areas that the server is asked to remove. When it does so, the desktop may be shared anew already.
    QStringList m_closingIds;
    std::weak_ptr<userslist::UserVO> m_ownUser;
};

} // namespace palvant::share
