#include "desktop/controlpanel/HorizontalMainMenu.h"

#include "core/Const.h"
#include "desktop/HelpPanel.h"
#include "desktop/PopupManager.h"
#include "desktop/controlpanel/InvitationView.h"
#include "desktop/controlpanel/LayoutControlView.h"
#include "desktop/controlpanel/SettingsView.h"
#include "desktop/polls/PollsList.h"
#include "desktop/share/ShareWindowMenu.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/authorization/events/AuthorizationSettingsEvent.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/AccessRules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/ShareWindowVO.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/PlainTip.h"

namespace palvant::desktop {

using authorization::AuthorizationModel;
using controlpanel::ControlPanelModel;
using permissions::allow;
using permissions::anyOf;
using permissions::PermissionVO;

namespace {

constexpr int widestName = 200;

constexpr TextsOf label{"menu"};

ControlPanelModel &model() {
    return *controlpanel::ControlPanelModule::getInstance().model();
}

// Adds an entry that is ticked while the flag has the value `tickedWhile`. A click calls the function; the
// tick changes only with the flag.
QAction *addSwitch(QMenu *menu, const QString &label, const Field<bool> &flag,
                   const std::function<void()> &change, bool tickedWhile = true) {
    QAction *entry = menu->addAction(label);
    entry->setCheckable(true);
    const auto show = [entry, &flag, tickedWhile] { entry->setChecked(flag == tickedWhile); };
    QObject::connect(flag.record(), &Record::fieldChanged, entry, show);
    show();
    QObject::connect(entry, &QAction::triggered, entry, [show, change] {
        show();
        change();
    });
    return entry;
}

// Adds an entry with a name that a participant has given. A long name is cut off; the tip shows all of it.
QAction *addNamed(QMenu *menu, const QString &name) {
    menu->setToolTipsVisible(true);
    const QString line = menu->fontMetrics().elidedText(name.simplified(), Qt::ElideRight, widestName);
    QAction *entry = menu->addAction(plainLabel(line));
    entry->setToolTip(plainTip(name));
    return entry;
}

const char *oppositeOf(const Field<bool> &flag) {
    return flag ? "false" : "true";
}

// --- The meeting

void addBlocking(QMenu *menu, const QString &label, const QString &name, const Field<bool> &flag) {
    addSwitch(menu, label, flag, [name, &flag] {
        authorization::AuthorizationSettingsEvent(name, oppositeOf(flag)).dispatch();
    });
}

void fillMeeting(QMenu *menu) {
    menu->addAction(text("usersList", "rolesManagement"), menu, [] { PVAPI::showRolesManagement(); });
    menu->addAction(label("menuInvite"), menu, &InvitationView::getInvitation);
    menu->addAction(text("usersList", "checkPresence"), menu, [] { PVAPI::showCheckPresenceView(); });
    menu->addAction(label("menuPolls"), menu, &PollsList::openList);
    menu->addSeparator();
    const AuthorizationModel &signIn = *authorization::AuthorizationModule::getInstance().model();
    addBlocking(menu, label("menuBlockMembers"), AuthorizationModel::BLOCK_USERS, signIn.blockUsers);
    addBlocking(menu, label("menuBlockGuests"), AuthorizationModel::BLOCK_GUESTS, signIn.blockGuests);
}

// --- The windows

void showOrHide(controlpanel::ModuleViewSettingsVO &window) {
    PVAPI::controlPanelSetViewHidden(window, !window.hidden);
}

// A window of shared content has a submenu only for participants who may close or arrange such windows.
void addShareWindow(QMenu *menu, const share::ShareWindowVO &window) {
    QAction *entry = addNamed(menu, titleOf(window));
    auto *actions = new QMenu(menu);
    allow(actions->addAction(label("menuClose"), menu,
                             [id = window.id()] { PVAPI::shareRemoveShareWindowOnServer(id); }),
          {PermissionVO::SHARE_ADMINISTRATION});
    if (const auto settings = ModelsFacade::getViewSettingsByModelId(window.id)) {
        QAction *toggle = actions->addAction({}, menu, [settings] { showOrHide(*settings); });
        const auto show = [toggle, settings = settings.get()] {
            toggle->setText(label(settings->hidden ? "menuSubMenuShow" : "menuSubMenuHide"));
        };
        QObject::connect(settings.get(), &Record::fieldChanged, toggle, show);
        show();
    }
    permissions::follow(entry,
                        anyOf({PermissionVO::SHARE_ADMINISTRATION, PermissionVO::LAYOUT_MANAGEMENT,
                               model().asynchronization}),
                        [entry, actions](bool isAllowed) { entry->setMenu(isAllowed ? actions : nullptr); });
}

void addShareItems(QMenu *menu) {
    const auto &windows = ModelsFacade::getShareWindowsList();
    allow(menu->addAction(label("menuAddNewShare"), menu, [] { PVAPI::shareAddShareWindowOnServer(); }),
          {PermissionVO::SHARE_ADMINISTRATION});
    if (!windows.isEmpty())
        allow(menu->addSeparator(), {PermissionVO::SHARE_ADMINISTRATION});
    for (const auto &window : windows)
        addShareWindow(menu, *window);
}

void addLayouts(QMenu *menu, const std::vector<controlpanel::LayoutPointer> &layouts) {
    if (!layouts.empty())
        menu->addSeparator();
    for (const auto &layout : layouts) {
        QAction *entry = addNamed(menu, layout->lineOfText());
        QObject::connect(entry, &QAction::triggered, menu, [layout] { PVAPI::chooseLayout(*layout); });
    }
}

void saveLayout() {
    AlertEX::show({.message = label("messSaveLayout"),
                   .title = label("labelSaveLayout"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = label("btnSave"),
                   .cancelLabel = label("btnCancel"),
                   .request = "",
                   .isTextNeeded = true,
                   .okHandler = [](const QString &name) { PVAPI::saveNewLayout(name); }});
}

void fillView(QMenu *menu) {
    for (const QString &name : {Const::CHAT_VIEW, Const::CONFERENCE_VIEW, Const::USERS_LIST_VIEW}) {
        if (const auto window = PVAPI::controlPanelGetViewSettingsByName(name))
            addSwitch(
                menu, text("desktop", name), window->hidden, [window] { showOrHide(*window); }, false);
    }
    addShareItems(menu->addMenu(text("desktop", Const::SHARE_WINDOW)));
    allow(addSwitch(menu, label("menuSynchronization"), model().asynchronization,
                    [] {
                        PVAPI::setParam(ControlPanelModel::ASYNCHRONIZATION,
                                        oppositeOf(model().asynchronization));
                    }),
          {PermissionVO::ROOM_ADMINISTRATION});
    addLayouts(menu, model().systemLayouts());
    addLayouts(menu, model().userLayouts());
    menu->addSeparator();
    menu->addAction(label("menuPersonalLayouts"), menu, &LayoutControlView::openLayouts);
    menu->addAction(label("menuSaveLayout"), menu, saveLayout);
    menu->addSeparator();
    const bool isHidden = HelpPanel::isHelpHidden();
    menu->addAction(label(isHidden ? "menuShowHelpPanel" : "menuHideHelpPanel"), menu,
                    [isHidden] { HelpPanel::setHelpHidden(!isHidden); });
}

// --- The participant's own settings

// The choice of the program that sends the participant's desktop.
void addDesktopMode(QMenu *menu) {
    using share::ShareModel;
    QMenu *deskTypeButton = menu->addMenu(label("menuDesktop"));
    allow(deskTypeButton->menuAction(), {PermissionVO::SHARE_DESKTOP});
    auto *desktopMode = new QActionGroup(deskTypeButton);
    auto *controller = share::ShareModule::getInstance().controller();
    for (const QString &version : {ShareModel::NEWER_DESKTOP, ShareModel::OLDER_DESKTOP}) {
        QAction *entry = deskTypeButton->addAction(label("menuDesktop" + version), controller, [=] {
            controller->ownDesktop.changeUserDesktopVersion(version);
        });
        entry->setCheckable(true);
        desktopMode->addAction(entry);
        entry->setChecked(controller->model()->desktopVersion == version);
    }
}

void fillSettings(QMenu *menu) {
    menu->addAction(label("menuMyProfile"), menu, [] { PVAPI::showMyProfile(); });
    menu->addAction(label("menuCamera"), menu, [] { SettingsView::showSettingsInfo(SettingsView::Camera); });
    menu->addAction(label("menuMicrophone"), menu,
                    [] { SettingsView::showSettingsInfo(SettingsView::Microphone); });
    addDesktopMode(menu);
}

QMenu *addMenuTo(HorizontalMainMenu *bar, void (*fill)(QMenu *)) {
    QMenu *menu = bar->addMenu(QString());
    QObject::connect(menu, &QMenu::aboutToShow, menu, [menu, fill] {
        clearMenu(menu);
        fill(menu);
    });
    return menu;
}

} // namespace

HorizontalMainMenu::HorizontalMainMenu()
    : menuMeeting(addMenuTo(this, fillMeeting)), menuView(addMenuTo(this, fillView)),
      menuSettings(addMenuTo(this, fillSettings)) {
    setNativeMenuBar(false);
    allow(menuMeeting->menuAction(), {PermissionVO::ROOM_ADMINISTRATION});
    allow(menuView->menuAction(),
          anyOf({PermissionVO::ROOM_ADMINISTRATION, PermissionVO::LAYOUT_MANAGEMENT}));
    connect(&Resource::i(), &Resource::textsChanged, this, &HorizontalMainMenu::setTexts);
    setTexts();
}

void HorizontalMainMenu::setTexts() {
    setAccessibleName(label("mainMenu"));
    menuMeeting->setTitle(label("menuMeeting"));
    menuView->setTitle(label("menuView"));
    menuSettings->setTitle(label("menuSettings"));
}

// The space bar opens no menu here, since a participant may be typing.
void HorizontalMainMenu::keyPressEvent(QKeyEvent *event) {
    if (event->key() != Qt::Key_Space)
        QMenuBar::keyPressEvent(event);
}

} // namespace palvant::desktop
