#include "core/NameSpaceFactory.h"

#include "core/PlayerType.h"
#include "lib/log/LogUtil.h"

namespace palvant {

NameSpace NameSpaceFactory::getNameSpace() {
    if (!s_chosen) {
        s_chosen = PlayerType::isOnlineReplay()    ? NameSpace::online_replay
                   : PlayerType::isOfflineReplay() ? NameSpace::offline_replay
                   : PlayerType::isMobile()        ? NameSpace::mobile
                   : PlayerType::isServerRecord()  ? NameSpace::server_record
                                                   : NameSpace::web;
        static constexpr const char *names[] = {"web", "mobile", "online_replay", "offline_replay",
                                                "server_record"};
        debugOutput(QString("Using namespace: ") + names[int(*s_chosen)]);
    }
    return *s_chosen;
}

} // namespace palvant
