#include "desktop/Main.h"

#include "core/Const.h"
#include "lib/log/GarbageCollector.h"
#include "lib/store/Cookies.h"
#include "shell/Room.h"

namespace palvant::desktop {

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.desktop.Main");

Main::Main() {
    log.info("Welcome to videoconference. Version {0}", Const::VERSION);
    GarbageCollector::start();
    m_container.installEventFilter(this);
    loadTexts(Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, "locale").toString());
}

void Main::showFirstView() {
    if (!std::exchange(m_hasTexts, true))
        m_container.open(m_link);
}

void Main::open(const QString &link) {
    m_link = link;
    if (m_hasTexts)
        m_container.follow(link);
}

void Main::askToClose() {
    shell::askToLeave([this] {
        shell::leaveRoom();
        m_container.close();
    });
}

} // namespace palvant::desktop
