#pragma once

#include <QString>

namespace palvant {

// The names of the modules. The server uses the same ones.
struct ModulesNames {
    static inline const QString MAIN = "main";
    static inline const QString AUTORIZATION = "authorization";
    static inline const QString PERSONAL_DATA = "personalData";
    static inline const QString CONTROL_PANEL = "controlPanel";
    static inline const QString USERSLIST = "usersList";
    static inline const QString PERMISSIONS = "permissions";
    static inline const QString CHAT = "chat";
    static inline const QString CONFERENCE = "conference";
    static inline const QString RECORD = "record";
    static inline const QString SHARE = "share";
    static inline const QString RESOURCES = "resources";
    static inline const QString POLLS = "polls";
    static inline const QString RECORD_PLAYBACK = "recordPlayback";
};

} // namespace palvant
