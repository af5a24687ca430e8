#pragma once

#include "core/RuntimeInfo.h"

#include <optional>

namespace palvant {

// Which kind of client this is, and what it runs on.
class PlayerType {
public:
    static inline const QString MOBILE = "mobile";
    static inline const QString WEB = "web";
    static inline const QString ONLINE_REPLAY = "onlineReplay";
    static inline const QString OFFLINE_REPLAY = "offlineReplay";
    static inline const QString SERVER_RECORD = "serverRecord";

    // Set once, by the main program, before anything asks. Another one makes all forget what was decided.
    static void setRuntime(const RuntimeInfo &runtime);
    static const RuntimeInfo &runtime();

    // Decided when it is first asked for. Null when the runtime is of none of these kinds.
    static const QString &type();
    // "ios", "android" or "web", as the server knows it. Throws outside the mobile and web clients.
    static QString OS();

    static bool isMobile() { return type() == MOBILE; }
    static bool isWeb() { return type() == WEB; }
    static bool isOnlineReplay() { return type() == ONLINE_REPLAY; }
    static bool isOfflineReplay() { return type() == OFFLINE_REPLAY; }
    static bool isServerRecord() { return type() == SERVER_RECORD; }
    static bool isOnline() { return isMobile() || isWeb(); }
    static bool isDesktopReplay() { return isServerRecord() || isOfflineReplay(); }
    static bool isLiveStreams() { return isOnline() || isOnlineReplay(); }
    static bool isReplay() { return isDesktopReplay() || isOnlineReplay(); }

    static bool isIOS();
    static bool isAndroid();
    static bool isWindows();

    // The runtime's major and minor version read as one decimal number: 11 and 10 give 11.1.
    static double version();
    // The web client's browser, such as "Chrome 45"; null when the page doesn't tell.
    static QString getBrowser();

private:
    static std::optional<QString> s_type;
};

} // namespace palvant
