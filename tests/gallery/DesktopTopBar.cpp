#include "desktop/controlpanel/ControlPanelView.h"
#include "desktop/controlpanel/HorizontalMainMenu.h"
#include "gallery/Gallery.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/share/ShareFacade.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

#include <QMenu>

using namespace palvant;
using permissions::PermissionVO;

namespace {

// Only the top bar, with one of its menus.
class Bar : public QWidget {
public:
    Bar(const gallery::Scene &scene, bool isHost) {
        resize(scene.size);
        modules.personalData.model()->setUserId("me");
        for (const QString &right :
             {PermissionVO::CONFERENCE_CAMERA_PUBLISH, PermissionVO::CONFERENCE_MICROPHONE_PUBLISH,
              PermissionVO::ROOM_ADMINISTRATION, PermissionVO::LAYOUT_MANAGEMENT,
              PermissionVO::SHARE_ADMINISTRATION, PermissionVO::SHARE_DESKTOP})
            ModelsFacade::getOwnPermissionByName(right)->value = isHost;
        const auto own = std::make_shared<userslist::UserVO>();
        own->id = "me";
        own->hand = isHost;
        own->emotions = isHost ? userslist::UserVO::AGREE : QString();
        modules.usersList.model()->updateUsers({own});
        auto &conference = *modules.conference.model();
        modules.record.model()->record = isHost;
        conference.askedVideo = conference.translatingVideo = isHost;
        conference.askedAudio = conference.translatingAudio = isHost;
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(0, 0, 0, 0);
        auto *bar = new desktop::ControlPanelView;
        column->addWidget(bar);
        column->addStretch();
    }
    // The views must be deleted before the modules.
    ~Bar() override { qDeleteAll(findChildren<QWidget *>(Qt::FindDirectChildrenOnly)); }

    // Shows the menus side by side, as they look when they are open.
    void open(const QList<QMenu *> &menus, int top = 50) {
        int left = dp(theme::margin);
        for (QMenu *menu : menus) {
            emit menu->aboutToShow();
            menu->setParent(this, Qt::Widget);
            menu->move(left, top);
            menu->resize(menu->sizeHint());
            menu->show();
            left += menu->width() + dp(theme::margin);
        }
    }

    Modules modules;
};

std::shared_ptr<controlpanel::LayoutVO> layout(const char *name, bool isSystem = false) {
    auto layout = std::make_shared<controlpanel::LayoutVO>();
    layout->id = layout->name = name;
    layout->isSystem = isSystem;
    return layout;
}

} // namespace

DESKTOP_PICTURE(desktopTopBarOfHost) {
    auto *bar = new Bar(scene, true);
    for (const LocalePointer &locale : FlexLocalizer::instance().localesList)
        bar->modules.controlPanel.model()->locales.append(locale);
    QList<QMenu *> menus;
    for (const auto *button : bar->findChildren<ToggleButtonWithIcon *>())
        menus += button->findChildren<QMenu *>(Qt::FindDirectChildrenOnly);
    bar->open(menus);
    return bar;
}

DESKTOP_PICTURE(desktopTopBarOfParticipant) {
    return new Bar(scene, false);
}

DESKTOP_PICTURE(desktopMainMenu) {
    auto *bar = new Bar(scene, true);
    auto &model = *bar->modules.controlPanel.model();
    for (const char *name : {"chatView", "conferenceView", "usersListView", "shareWindow"}) {
        const auto window = std::make_shared<controlpanel::ModuleViewSettingsVO>();
        window->name = window->uid = name;
        window->modelId = name == QString("shareWindow") ? "s1" : "";
        window->hidden = name == QString("chatView");
        model.viewsSettingsList->append(window);
    }
    for (const auto &one : {layout("layoutStandard", true), layout("Lecture"), layout("Work & talk")})
        model.layouts.append(one);
    const auto window = std::make_shared<share::ShareWindowVO>();
    window->id = "s1";
    const auto area = std::make_shared<share::ChooseShareArea>();
    area->id = "a1";
    area->label = "Slides";
    window->shareAreasList.append(area);
    window->selectedAreaId = "a1";
    ModelsFacade::getShareWindowsList().append(window);
    QList<QMenu *> menus =
        bar->findChild<desktop::HorizontalMainMenu *>()->findChildren<QMenu *>(Qt::FindDirectChildrenOnly);
    bar->open(menus);
    auto *windows = menus[1]->findChild<QMenu *>(QString(), Qt::FindDirectChildrenOnly);
    auto *actions = windows->findChild<QMenu *>(QString(), Qt::FindDirectChildrenOnly);
    bar->open({windows, actions}, scene.size.height() - 120);
    return bar;
}
