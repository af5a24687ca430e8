#include "desktop/conference/AddUserStream.h"
#include "desktop/conference/ConferenceView.h"
#include "desktop/conference/TranslationMenu.h"
#include "desktop/conference/TranslationRenderer.h"
#include "desktop/permissions/PermissionManagementView.h"
#include "desktop/permissions/UserPermissionsDialog.h"
#include "desktop/userslist/CheckPresenceView.h"
#include "desktop/userslist/RoleItem.h"
#include "desktop/userslist/UserEntries.h"
#include "desktop/userslist/UsersListView.h"
#include "gallery/Gallery.h"
#include "gallery/People.h"
#include "lib/clock/Clock.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"
#include "platform/widgets/desktop/TabBarExtended.h"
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
              PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN, PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION,
              PermissionVO::USERS_BLOCKING})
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
        addPerson(*modules.usersList.model(), name, role, devices, hand, emotion);
    }

    // Puts a participant on air. An empty id adds a free place.
    void broadcast(const QString &userId) {
        conference::ConferenceModel &model = *modules.conference.model();
        const auto window = std::make_shared<conference::TranslationVO>();
        window->streamId = QString::number(model.translationWindowsList.size());
        window->userId = userId;
        model.addWindows({window});
    }
    // Gives each participant on air a picture, as if it came from the camera.
    void film() {
        int number = 0;
        for (const auto &window : modules.conference.model()->translationWindowsList) {
            const QImage face = QImage::fromData(room::portrait(number++));
            const auto user = ModelsFacade::getUserById(window->userId);
            if (!user || user->videoStatus() != UserVO::ON)
                continue;
            QImage image(640, 480, QImage::Format_RGB32);
            image.fill(face.pixelColor(2, 2));
            QPainter(&image).drawImage(QRect(60, -20, 520, 520), face);
            emit window->netStream()->playback().frameDue(media::Frame(image));
        }
    }
    // The roles, with their permissions.
    std::vector<std::shared_ptr<permissions::RoleVO>> roles() {
        std::vector<std::shared_ptr<permissions::RoleVO>> all;
        for (const char *name : {"Participant", "Host", "Speaker"}) {
            auto role = std::make_shared<permissions::RoleVO>();
            role->id = role->caption = name;
            for (const auto &[right, group] :
                 {std::pair(PermissionVO::ROOM_ADMINISTRATION, "room_group"),
                  std::pair(PermissionVO::LAYOUT_MANAGEMENT, "room_group"),
                  std::pair(PermissionVO::CONFERENCE_CAMERA_PUBLISH, "conference_group"),
                  std::pair(PermissionVO::CONFERENCE_MICROPHONE_PUBLISH, "conference_group"),
                  std::pair(PermissionVO::CHAT_WRITE, "chat_group"),
                  std::pair(PermissionVO::CHAT_MODERATION, "chat_group"),
                  std::pair(PermissionVO::SHARE_DRAWING, "share_group")})
                role->permissions.push_back(
                    std::make_shared<PermissionVO>(right, role->id() == "Host" || all.size() > 1, group));
            all.push_back(role);
        }
        return all;
    }

    // Opens a window. Its place is in percent.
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

    // The views must be deleted before the modules.
    ~Room() { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    SteppedClock clock;
    Modules modules;

private:
    ResizableWindowsContainer *const m_area = new ResizableWindowsContainer(this);
};

} // namespace

DESKTOP_PICTURE(desktopUsersList) {
    auto *room = new Room(scene);
    room->open<desktop::UsersListView>("usersListView", {2, 2, 45, 90});
    auto *menu = new QMenu(room);
    desktop::addUserEntries(menu, room->modules.usersList.model()->users.at(0)->id);
    room->open(menu, {scene.size.width() / 2, 20});
    auto *roles = new desktop::RoleItem("1", room);
    emit roles->aboutToShow();
    room->open(roles, {scene.size.width() / 2, scene.size.height() / 2});
    return room;
}

DESKTOP_PICTURE(desktopUsersListOfParticipant) {
    auto *room = new Room(scene, false);
    room->modules.usersList.model()->users.at(4)->name = "";
    room->open<desktop::UsersListView>("usersListView", {2, 2, 25, 60});
    return room;
}

namespace {

Room *onAir(const gallery::Scene &scene, int count, bool hasStage, QRect place = {0, 0, 100, 100}) {
    auto *room = new Room(scene);
    // The participants with a camera come first.
    for (int i = 0; i < count; ++i) {
        room->add("Speaker " + QString::number(i), "Speaker", i % 4 == 3 ? "+-." : "++.");
        room->broadcast(room->modules.usersList.model()->users.last()->id);
    }
    if (hasStage)
        room->modules.conference.model()->setSelectedOT("1");
    room->open<desktop::ConferenceView>("conferenceView", place);
    room->film();
    return room;
}

void point(Room *room, int tile) {
    QEnterEvent event({}, {}, {});
    QApplication::sendEvent(room->findChildren<desktop::TranslationRenderer *>().at(tile), &event);
}

} // namespace

DESKTOP_PICTURE(desktopConferenceOfNobody) {
    return onAir(scene, 0, false, {2, 2, 50, 60});
}

DESKTOP_PICTURE(desktopConferenceOfOne) {
    auto *room = onAir(scene, 1, false, {2, 2, 50, 60});
    point(room, 0);
    return room;
}

DESKTOP_PICTURE(desktopConferenceOfFour) {
    auto *room = onAir(scene, 3, false, {2, 2, 40, 90});
    room->broadcast("");
    point(room, 1);
    room->open(
        new desktop::TranslationMenu(*room->modules.conference.model()->translationWindowsList.at(1), room),
        {scene.size.width() / 2, 20});
    return room;
}

DESKTOP_PICTURE(desktopConferenceStage) {
    auto *room = onAir(scene, 9, true);
    point(room, 1);
    return room;
}

DESKTOP_PICTURE(desktopConferenceFigures) {
    auto *room = onAir(scene, 2, false, {2, 2, 60, 60});
    room->modules.conference.model()->showInfo = true;
    point(room, 0);
    return room;
}

DESKTOP_PICTURE(desktopConferenceStageUpright) {
    return onAir(scene, 4, true, {2, 2, 35, 96});
}

DESKTOP_PICTURE(desktopConferenceOfSixteen) {
    auto *room = onAir(scene, 16, false, {2, 2, 50, 70});
    point(room, 2);
    return room;
}

DESKTOP_PICTURE(desktopConferenceChoice) {
    auto *room = onAir(scene, 2, false);
    (new desktop::AddUserStream(std::make_shared<conference::TranslationVO>()))->open(room);
    return room;
}

DESKTOP_PICTURE(desktopPresenceCheck) {
    auto *room = new Room(scene);
    userslist::UsersListModel &model = *room->modules.usersList.model();
    model.chekingActivity = true;
    for (int i = 0; i < 5; ++i) {
        model.users.at(i)->active = true;
        model.users.at(i)->ready = i % 2;
    }
    (new desktop::CheckPresenceView)->open(room, true);
    return room;
}

DESKTOP_PICTURE(desktopUserPermissions) {
    auto *room = new Room(scene);
    (new desktop::UserPermissionsDialog("1", room->roles().back()->permissions))->open(room);
    return room;
}

DESKTOP_PICTURE(desktopRoles) {
    auto *room = new Room(scene);
    (new desktop::PermissionManagementView(room->roles()))->open(room);
    return room;
}

DESKTOP_PICTURE(desktopRolesMatrix) {
    auto *room = new Room(scene);
    auto *dialog = new desktop::PermissionManagementView(room->roles());
    dialog->open(room);
    dialog->findChild<TabBarExtended *>()->tab(1)->click();
    return room;
}
