#include "app/Modules.h"
#include "desktop/controlpanel/ControlPanelView.h"
#include "gallery/Gallery.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QMenu>

using namespace palvant;
using permissions::PermissionVO;

namespace {

// The top bar alone, with one of its menus.
class Bar : public QWidget {
public:
    Bar(const gallery::Scene &scene, bool isHost) {
        resize(scene.size);
        modules.personalData.model()->setUserId("me");
        for (const QString &right :
             {PermissionVO::CONFERENCE_CAMERA_PUBLISH, PermissionVO::CONFERENCE_MICROPHONE_PUBLISH,
              PermissionVO::ROOM_ADMINISTRATION})
            ModelsFacade::getOwnPermissionByName(right)->value = isHost;
        const auto own = std::make_shared<userslist::UserVO>();
        own->id = "me";
        own->hand = isHost;
        own->emotions = isHost ? userslist::UserVO::AGREE : QString();
        modules.usersList.model()->updateUsers({own});
        auto &conference = *modules.conference.model();
        conference.askedVideo = conference.askedAudio = conference.translatingAudio = isHost;
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(0, 0, 0, 0);
        auto *bar = new desktop::ControlPanelView;
        column->addWidget(bar);
        column->addStretch();
        int left = dp(theme::margin);
        for (QMenu *menu : bar->findChildren<QMenu *>()) {
            emit menu->aboutToShow();
            menu->setParent(this, Qt::Widget);
            menu->move(left, dp(100));
            menu->resize(menu->sizeHint());
            menu->show();
            left += menu->width() + dp(theme::margin);
        }
    }
    // The views go before the modules.
    ~Bar() override { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    Modules modules;
};

} // namespace

DESKTOP_PICTURE(desktopTopBarOfHost) {
    return new Bar(scene, true);
}

DESKTOP_PICTURE(desktopTopBarOfParticipant) {
    return new Bar(scene, false);
}
