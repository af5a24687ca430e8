#include "core/PlayerType.h"

#include "lib/log/Errors.h"
#include "lib/log/LogUtil.h"

namespace palvant {

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.PlayerType");

void PlayerType::setType(Type type) {
    static constexpr const char *names[] = {"mobile", "web", "onlineReplay", "offlineReplay", "serverRecord"};
    if (std::exchange(s_type, type) != type)
        log.info("Player type: {0}", names[type]);
}

void PlayerType::setRoom(const QString &name) {
    if (isWeb() || isOnlineReplay())
        setType(name.contains('$') ? ONLINE_REPLAY : WEB);
}

QString PlayerType::OS() {
    if (!isOnline())
        throw Error("Can't use this getter here! Wrong environment");
    return isIOS() ? "ios" : isAndroid() ? "android" : "web";
}

double PlayerType::version() {
    const QStringList numbers = runtime().version.section(' ', 1).split(',');
    return (numbers.value(0) + '.' + numbers.value(1)).toDouble();
}

} // namespace palvant
