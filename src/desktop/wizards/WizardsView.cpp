#include "desktop/wizards/WizardsView.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "desktop/HelpPanel.h"
#include "desktop/PopupManager.h"
#include "desktop/controlpanel/InvitationView.h"
#include "desktop/wizards/FastStartModule.h"
#include "desktop/wizards/WizardButton.h"
#include "desktop/wizards/miccam/MicCamSettingsModule.h"
#include "desktop/wizards/room/RoomSettingsModule.h"
#include "lib/store/Cookies.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/PermissionsFacade.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QButtonGroup>

namespace palvant::desktop {

static const QString AUTO_SHOW = "autoShowWizards";

static constexpr TextsOf label{"wizards"};

void WizardsView::showWizards() {
    PopupManager::getInstance().showView(
        []() -> PopUp * {
            setOpened(true);
            return new WizardsView;
        },
        true);
}

void WizardsView::showToNewcomer() {
    const QVariant wanted = Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, AUTO_SHOW);
    const auto right = ModelsFacade::getOwnPermissionByName(permissions::PermissionVO::ROOM_ADMINISTRATION);
    if (!PlayerType::isWeb() || !right->value || !(wanted.isNull() || wanted.toBool()))
        return;
    Cookies::i().setCookies(Const::ROOM_COOKIES, AUTO_SHOW, false);
    showWizards();
}

WizardsView::WizardsView() : PopupGroupExtended(label("titleWizards")) {
    auto *welcome = new Label({}, label("welcome"));
    welcome->setWordWrap(true);
    auto *tiles = new QGridLayout;
    tiles->setSpacing(dp(theme::gap));
    const auto addTile = [&](const char *picture, const QString &title, const QString &info, void (*open)()) {
        auto *tile = new WizardButton(picture, title, info);
        tiles->addWidget(tile, tiles->count() / 2, tiles->count() % 2);
        connect(tile, &QAbstractButton::clicked, this, open);
    };
    addTile("headset", label("titleMicCam"), label("infoMicCam"), &MicCamSettingsModule::showMicCamWizard);
    addTile("conference", label("titleRoom"), label("infoRoom"), &RoomSettingsModule::showRoomWizard);
    addTile("play", label("titleFastStart"), label("infoFastStart"), &FastStartModule::showFastStartWizard);
    addTile("invite", label("titleInvite"), label("infoInvite"), &InvitationView::getInvitation);
    auto *exitButton = new Button("greenButton", label("btnExit"));
    auto *bottom = new QHBoxLayout;
    bottom->addWidget(makeHints(), 1);
    bottom->addWidget(exitButton);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::margin));
    column->addWidget(welcome);
    column->addLayout(tiles);
    column->addLayout(bottom);
    setContent(content);
    setMainButton(exitButton);
    connect(exitButton, &QAbstractButton::clicked, this, &WizardsView::closeView);
}

// The buttons that show or hide the help texts in all dialogs.
QWidget *WizardsView::makeHints() {
    auto *hints = new QWidget;
    auto *row = new QHBoxLayout(hints);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::gapSmall));
    row->addWidget(new Label("muted", label("labelHints")));
    auto *choice = new QButtonGroup(hints);
    for (const bool isHidden : {false, true}) {
        auto *button =
            new SimpleToggleButton("roundedGreyButton", label(isHidden ? "btnHideHints" : "btnShowHints"));
        button->setSelected(isHidden == HelpPanel::isHelpHidden());
        button->setFocusPolicy(Qt::TabFocus); // after a click, Enter still closes the window
        choice->addButton(button);
        row->addWidget(button);
        connect(button, &QAbstractButton::clicked, this, [isHidden] { HelpPanel::setHelpHidden(isHidden); });
    }
    row->addStretch();
    return hints;
}

void WizardsView::setOpened(bool isOpened) {
    controlpanel::ControlPanelModule::getInstance().model()->isWizardsShow = isOpened;
}

void WizardsView::close(bool commit, const QVariant &data) {
    PopupGroupExtended::close(commit, data);
    setOpened(false);
}

} // namespace palvant::desktop
