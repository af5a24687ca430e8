#include "desktop/HelpPanel.h"

#include "core/Const.h"
#include "lib/store/Cookies.h"

namespace palvant::desktop {

static const QString HIDE_HELP = "hideHelp";

HelpPanel::HelpPanel(const QString &text) : Label("muted", text) {
    setWordWrap(true);
    if (isHelpHidden())
        hide();
    connect(&Cookies::i(), &BaseProxyObject::propertyChanged, this, [this] { setHidden(isHelpHidden()); });
}

bool HelpPanel::isHelpHidden() {
    return Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, HIDE_HELP).toBool();
}

void HelpPanel::setHelpHidden(bool hidden) {
    Cookies::i().setCookies(Const::ROOM_COOKIES, HIDE_HELP, hidden);
}

} // namespace palvant::desktop
