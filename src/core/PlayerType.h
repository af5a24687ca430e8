#pragma once

#include "core/RuntimeInfo.h"

namespace palvant {

// The kind of this client, and the system that it runs on. The main program sets both. In a recorded room,
// the desktop client becomes another kind of client. So ask each time, and don't store the answer.
class PlayerType {
public:
    enum Type { MOBILE, WEB, ONLINE_REPLAY, OFFLINE_REPLAY, SERVER_RECORD };

    static Type type() { return s_type; }
    static void setType(Type type);
    // Call this before the modules of a room start, and with an empty name when the room is left.
    static void setRoom(const QString &name);

    static const RuntimeInfo &runtime() { return s_runtime; }
    static void setRuntime(const RuntimeInfo &runtime) { s_runtime = runtime; }

    // "ios", "android" or "web", as the server calls the system. Throws in a replay.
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

    // The first two numbers of the runtime's version as one decimal number: 11 and 10 give 11.1.
    static double version();

private:
    static inline Type s_type = MOBILE;
    static inline RuntimeInfo s_runtime;
};

} // namespace palvant
