#include "desktop/controlpanel/HelpDrodDownButton.h"

#include "desktop/PopupManager.h"
#include "desktop/controlpanel/AboutMeetingView.h"
#include "desktop/controlpanel/AboutSystemView.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant::desktop {

HelpDrodDownButton::HelpDrodDownButton() : ToggleButtonWithIcon("question") {
    auto *menu = new QMenu(this);
    openByButton(this, menu, Qt::AlignRight);
    QAction *meeting = menu->addAction({}, this, &AboutMeetingView::showRoomInfo);
    QAction *system = menu->addAction(
        {}, this, [] { PopupManager::getInstance().showView([] { return new AboutSystemView; }, true); });
    inEachLanguage(this, [=, this] {
        setTip(palvant::text("controlpanel", "btnHelp"));
        meeting->setText(palvant::text("controlpanel", "titleAboutMeeting") + "...");
        system->setText(palvant::text("controlpanel", "titleAboutSystem") + "...");
    });
}

} // namespace palvant::desktop
