#include "desktop/resources/AddFilePopup.h"
#include "desktop/resources/AddLinkPopup.h"
#include "desktop/resources/ImagesPopupView.h"
#include "desktop/resources/RenameResourcePopup.h"
#include "desktop/resources/ResourceBlockView.h"
#include "desktop/resources/ResourcePopupView.h"
#include "desktop/resources/ResourceRows.h"
#include "desktop/resources/ResourseItemMenu.h"
#include "gallery/Gallery.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/PopUpLayer.h"

using namespace palvant;
using namespace palvant::resources;
using permissions::PermissionVO;

namespace {

class Room : public QWidget {
public:
    Room(const gallery::Scene &scene, bool isHost) {
        resize(scene.size);
        new PopUpLayer(this);
        for (const QString &right :
             {PermissionVO::RESOURECES_ADMINISTRATION, PermissionVO::SHARE_CONTENT_SHARING})
            ModelsFacade::getOwnPermissionByName(right)->value = isHost;
        ModelsFacade::getOwnPermissionByName(PermissionVO::RESOURECES_DOWNLOAD)->value = true;
        add("Plan for the next year.pdf", ResourceVO::DOCUMENT, ResourceVO::FILE_CONVERTED, 3000, true);
        add("A very long name that says all that anybody could want to know of this file.pptx",
            ResourceVO::PRESENTATION_RAW, ResourceVO::FILE_CONVERTING, 4'000'000, false);
        add("The island", ResourceVO::IMAGE, ResourceVO::FILE_CONVERTED, 700, true);
        add("http://example.org", ResourceVO::URL, "", 0, true);
        add("Измерения.xlsx", "", ResourceVO::FILE_NOT_CONVERTED, 20, false);
    }

    ResourcePointer add(const QString &name, const QString &type, const QString &status, int size,
                        bool shared) {
        auto resource = std::make_shared<ResourceVO>();
        resource->id = resource->name = resource->fileName = name;
        resource->type = type;
        resource->convertStatus = status;
        resource->size = size;
        resource->isShared = shared;
        resource->userName = "Anna Lindholm";
        model.addResources({resource});
        return resource;
    }
    UploadPointer upload() {
        file.open();
        file.write("text");
        auto resource =
            std::make_shared<UploadingResourceVO>(std::make_shared<FileReference>(file.fileName()));
        resource->name = "Film of the evening.mp4";
        return resource;
    }

    void showPanel() {
        auto *row = new QHBoxLayout(this);
        row->setContentsMargins(0, 0, 0, 0);
        row->addStretch();
        row->addWidget(new desktop::ResourceBlockView);
    }

    // The views must be deleted before the modules.
    ~Room() { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    Modules modules;
    ResourceModel &model = *modules.resources.model();
    QTemporaryFile file;
};

} // namespace

DESKTOP_PICTURE(desktopResources) {
    auto *room = new Room(scene, true);
    room->model.uploadingResourceList.append({room->upload(), room->upload()});
    room->showPanel();
    auto *menu = new desktop::ResourseItemMenu(room->model.resourceList.first(), true, room);
    menu->setWindowFlags(Qt::Widget);
    menu->setGeometry(QRect({20, 20}, menu->sizeHint()));
    menu->show();
    QTimer::singleShot(0, room, [room] {
        auto *rows = room->findChild<desktop::ResourceRows *>();
        rows->setCurrentIndex(rows->model()->index(1, 0));
    });
    return room;
}

DESKTOP_PICTURE(desktopResourcesOfParticipant) {
    auto *room = new Room(scene, false);
    room->showPanel();
    return room;
}

DESKTOP_PICTURE(desktopResourceChooser) {
    auto *room = new Room(scene, true);
    (new desktop::ResourcePopupView(std::make_shared<share::ChooseShareArea>()))->open(room, true);
    return room;
}

DESKTOP_PICTURE(desktopPictureChooser) {
    auto *room = new Room(scene, true);
    (new desktop::ImagesPopupView)->open(room, true);
    return room;
}

DESKTOP_PICTURE(desktopResourceDialogs) {
    auto *room = new Room(scene, true);
    QPoint place(20, 20);
    for (PopUp *dialog : std::initializer_list<PopUp *>{
             new desktop::AddFilePopup(room->upload()), new desktop::AddLinkPopup(true),
             new desktop::RenameResourcePopup(room->model.resourceList.first())}) {
        dialog->open(room);
        dialog->move(place);
        place += QPoint(dialog->width() + 20, 0);
        if (place.x() + dialog->width() > scene.size.width())
            place = {20, place.y() + dialog->height() + 60};
    }
    return room;
}
