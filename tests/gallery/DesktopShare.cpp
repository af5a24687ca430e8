#include "desktop/share/AddUserDesktop.h"
#include "desktop/share/ShareView.h"
#include "gallery/Gallery.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/share/model/BannerShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/model/ExternalVideoShareArea.h"
#include "modules/share/model/StreamDesktopShareArea.h"
#include "modules/share/model/UploadShareArea.h"
#include "modules/share/model/VideoShareArea.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"
#include "room/Papers.h"
#include "room/Pictures.h"

using namespace palvant;
using namespace palvant::share;
using permissions::PermissionVO;
using resources::ResourceVO;
using userslist::UserVO;

namespace {

// A room with one share window.
class Room : public QWidget {
public:
    Room(const gallery::Scene &scene, bool isHost) {
        resize(scene.size);
        new PopUpLayer(this);
        auto *area = new ResizableWindowsContainer(this);
        area->resize(scene.size);
        area->setWindowsChangeable(true);
        modules.personalData.model()->userId = "me";
        for (const QString &right :
             {PermissionVO::SHARE_CONTENT_SHARING, PermissionVO::SHARE_DRAWING, PermissionVO::SHARE_POINTER,
              PermissionVO::SHARE_DESKTOP, PermissionVO::LAYOUT_MANAGEMENT})
            ModelsFacade::getOwnPermissionByName(right)->value = isHost;
        for (const char *name : {"Anna Lindholm", "Mei Tanaka", "Вера Ильина"}) {
            const auto user = std::make_shared<UserVO>();
            user->id = user->name = name;
            user->desktopStatus = UserVO::ON;
            modules.usersList.model()->updateUsers({user});
        }
        window->id = "s1";
        modules.share.model()->addOrUpdateWindows({window});
        const auto settings = std::make_shared<controlpanel::ModuleViewSettingsVO>();
        settings->name = settings->uid = "shareWindow";
        settings->modelId = "s1";
        settings->widthPercent = 80;
        settings->heightPercent = 96;
        settings->xPercent = settings->yPercent = 2;
        auto *view = new desktop::ShareView(settings);
        view->updatePodParams();
        area->add(view);
    }
    // The views must be deleted before the modules.
    ~Room() { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    template<class Area>
    std::shared_ptr<Area> show() {
        const auto area = std::make_shared<Area>();
        area->shareWindowId = "s1";
        window->shareAreasList.append(area);
        window->selectedAreaId = area->id;
        return area;
    }
    // Adds a resource with a file on this computer.
    QString add(const QString &type, const QString &name, const QByteArray &content) {
        const auto resource = std::make_shared<ResourceVO>();
        resource->id = resource->name = name;
        resource->type = type;
        resource->path = m_files.filePath(name);
        QFile file(resource->path);
        if (!file.open(QFile::WriteOnly) || file.write(content) < 0)
            qFatal("no file for the picture");
        modules.resources.model()->addResources({resource});
        return name;
    }
    std::shared_ptr<DocumentShareArea> showFile(const QString &type, const QString &name,
                                                const QByteArray &content) {
        const QString id = add(type, name, content);
        const auto area = std::make_shared<DocumentShareArea>();
        area->shareWindowId = "s1";
        area->resource = id;
        window->shareAreasList.append(area);
        window->selectedAreaId = area->id;
        return area;
    }

    Modules modules;
    const WindowPointer window = std::make_shared<ShareWindowVO>();

private:
    QTemporaryDir m_files;
};

using Fill = void (*)(Room &);

const std::map<QString, Fill> scenes{
    {"Nothing", [](Room &) {}},
    {"Choice", [](Room &room) { room.show<ChooseShareArea>(); }},
    {"Whiteboard",
     [](Room &room) {
         room.show<BannerShareArea>();
         const auto board = room.show<WhiteBoardShareArea>();
         board->index = 2;
         board->isShowDrawingLayer = true;
         board->whiteBoardBlocks.first()->addNewLayer();
     }},
    {"Document",
     [](Room &room) {
         room.showFile(ResourceVO::DOCUMENT, "Programme",
                       room::document({{"Programme", "", "10:00   Welcome", "10:15   The year in figures"},
                                       {"What we have to decide"}}));
     }},
    {"DocumentWide",
     [](Room &room) {
         const auto area = room.showFile(ResourceVO::DOCUMENT, "Programme",
                                         room::document({{"Programme", "", "10:00   Welcome"}}));
         area->fitType = ShareModuleConst::FIT_WIDTH;
         area->hidden = true;
     }},
    {"Presentation",
     [](Room &room) {
         const auto area =
             room.showFile(ResourceVO::PRESENTATION_RAW, "The year in figures", room::presentation(5));
         area->currentPage = 2;
         area->isShowSlides = true;
     }},
    {"Picture", [](Room &room) { room.showFile(ResourceVO::IMAGE, "Plan", room::slide(4)); }},
    {"Banner",
     [](Room &room) {
         const auto banner = room.show<BannerShareArea>();
         banner->resourceId = room.add(ResourceVO::IMAGE, "Poster", room::slide(2));
         banner->text = "Autumn meeting";
         banner->fontSize = 24;
     }},
    {"Upload", [](Room &room) { room.show<UploadShareArea>(); }},
    {"Video",
     [](Room &room) {
         const auto video = room.show<VideoShareArea>();
         video->name = "A day at the harbour";
         video->duration = 600;
     }},
    {"Desktop",
     [](Room &room) {
         const auto area = room.show<DesktopShareArea>();
         area->userId = "Вера Ильина";
         QByteArray frame;
         const QByteArray picture = room::slide(3);
         const QSize size = QImage::fromData(picture).size();
         QDataStream(&frame, QDataStream::WriteOnly) << qint32(-1) << size.width() << size.height();
         area->showFrame(frame + picture);
     }},
    {"StreamDesktop", [](Room &room) { room.show<StreamDesktopShareArea>()->userId = "Anna Lindholm"; }},
};

// Makes two pictures of each scene: as a host sees it, and as a participant who only watches.
[[maybe_unused]] const bool isRegistered = [] {
    for (const auto &[name, fill] : scenes) {
        for (const bool isHost : {true, false}) {
            const auto make = [fill = fill, isHost](const gallery::Scene &scene) {
                auto *room = new Room(scene, isHost);
                fill(*room);
                return room;
            };
            gallery::pictures()["desktopShare" + name + (isHost ? "" : "OfParticipant")] = {
                make, theme::Density::Mouse};
        }
    }
    return true;
}();

} // namespace

DESKTOP_PICTURE(desktopShareBannerEdited) {
    auto *room = new Room(scene, true);
    const auto banner = room->show<BannerShareArea>();
    banner->text = "Autumn meeting";
    banner->fontSize = 24;
    banner->edit = true;
    return room;
}

DESKTOP_PICTURE(desktopShareWhoseDesktop) {
    auto *room = new Room(scene, true);
    const auto area = room->show<DesktopShareArea>();
    area->userId = "Mei Tanaka";
    (new desktop::AddUserDesktop(area))->open(room);
    return room;
}

DESKTOP_PICTURE(desktopShareOwnDesktopStarts) {
    auto *room = new Room(scene, true);
    room->show<ChooseShareArea>();
    room->modules.share.model()->checkingDesktop = true;
    return room;
}
