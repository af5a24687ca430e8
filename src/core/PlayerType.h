#pragma once

#include "core/RuntimeInfo.h"

namespace palvant {

// Which kind of client this is, and what it runs on. The main program says both. A recorded room makes
// another kind of the desktop client: so ask each time, and store no answer.
class PlayerType {
public:
    enum Type { MOBILE, WEB, ONLINE_REPLAY, OFFLINE_REPLAY, SERVER_RECORD };

    static Type type() { return s_type; }
    static void setType(Type type);
    // Before a room's modules start, and without a name when it is left.
    static void setRoom(const QString &name);

    static const RuntimeInfo &runtime() { return s_runtime; }
    static void setRuntime(const RuntimeInfo &runtime) { s_runtime = runtime; }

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

    static bool isIOS() { return runtime().system == RuntimeInfo::IOS; }
    static bool isAndroid() { return runtime().system == RuntimeInfo::ANDROID; }
    static bool isWindows() { return runtime().system.contains("Windows"); }

    // The runtime's major and minor version read as one decimal number: 11 and 10 give 11.1.
    static double version();

private:
    static inline Type s_type = MOBILE;
    static inline RuntimeInfo s_runtime;
};

} // namespace palvant
