#include "app/Modules.h"
#include "desktop/userslist/RoleItem.h"
#include "desktop/userslist/UserMenu.h"
#include "desktop/userslist/UsersListView.h"
#include "gallery/Gallery.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"
#include "room/Pictures.h"

using namespace palvant;
using permissions::PermissionVO;
using userslist::UserVO;

namespace {

// A room with its participants.
class Room : public QWidget {
public:
    Room(const gallery::Scene &scene, bool isHost = true) {
        resize(scene.size);
        new PopUpLayer(this);
        m_area->resize(scene.size);
        m_area->setWindowsChangeable(true);
        modules.personalData.model()->userId = "1";
        for (const QString &right :
             {PermissionVO::ROOM_ADMINISTRATION, PermissionVO::USER_INFO,
              PermissionVO::CHAT_OPEN_PRIVATE_CHAT, PermissionVO::LAYOUT_MANAGEMENT,
              PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN, PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION})
            ModelsFacade::getOwnPermissionByName(right)->value = isHost;
        for (const auto &[id, colour] : {std::pair("Host", "#e0a030"), std::pair("Speaker", "#3aa0d8")}) {
            auto role = std::make_shared<permissions::RoleVO>();
            role->id = role->caption = id;
            role->ico = room::badge(colour);
            modules.permissions.model()->updateRoles({role});
        }
        add("Anna Lindholm", "Host", "++-");
        add("Mei Tanaka", "Speaker", "+-+", true);
        add("Вера Ильина", "", "--.", false, UserVO::AGREE);
        add("Margaret Featherstonehaugh-Cholmondeley, Development", "Speaker", "-+-", true, UserVO::SAD);
        for (int i = 0; i < 40; ++i)
            add(QString("[Guest %1]").arg(i), "", i % 5 ? "--." : "+-.", i % 9 == 4,
                i % 7 ? "" : UserVO::DISAGREE);
    }

    void add(const QString &name, const QString &role, const QString &devices, bool hand = false,
             const QString &emotion = "") {
        auto user = std::make_shared<UserVO>();
        user->id = QString::number(modules.usersList.model()->users.size());
        user->name = name;
        user->role = role;
        const auto status = [&](int device) {
            return devices[device] == '+'   ? UserVO::ON
                   : devices[device] == '-' ? UserVO::OFF
                                            : UserVO::NO_RIGHTS;
        };
        user->audioStatus = status(0);
        user->videoStatus = status(1);
        user->desktopStatus = status(2);
        user->hand = hand;
        user->emotions = emotion;
        modules.usersList.model()->updateUsers({user});
    }

    // At a place in percent.
    template<class Window>
    void open(const char *name, QRect place) {
        const auto settings = std::make_shared<controlpanel::ModuleViewSettingsVO>();
        settings->name = settings->uid = name;
        settings->xPercent = place.x();
        settings->yPercent = place.y();
        settings->widthPercent = place.width();
        settings->heightPercent = place.height();
        auto *window = new Window(settings);
        window->updatePodParams();
        m_area->add(window);
    }
    void open(QMenu *menu, const QPoint &place) {
        menu->setWindowFlags(Qt::Widget);
        menu->move(place);
        menu->show();
        menu->raise();
    }

    // The views go before the modules.
    ~Room() { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    Modules modules;

private:
    ResizableWindowsContainer *const m_area = new ResizableWindowsContainer(this);
};

} // namespace

DESKTOP_PICTURE(desktopUsersList) {
    auto *room = new Room(scene);
    room->open<desktop::UsersListView>("usersListView", {2, 2, 45, 90});
    room->open(new desktop::UserMenu(*room->modules.usersList.model()->users.at(1), room),
               {scene.size.width() / 2, 20});
    auto *roles = new desktop::RoleItem("1", room);
    emit roles->aboutToShow();
    room->open(roles, {scene.size.width() / 2, scene.size.height() / 2});
    return room;
}

DESKTOP_PICTURE(desktopUsersListOfParticipant) {
    auto *room = new Room(scene, false);
    room->open<desktop::UsersListView>("usersListView", {2, 2, 25, 60});
    return room;
}
