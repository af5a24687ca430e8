#pragma once

#include <QStringList>

namespace palvant {

// Names and numbers that the whole system shares. Servers, stored files and other programs rely on the
// values.
class Const {
public:
    static constexpr int MAJOR = 4, MINOR = 6, REV = 12, BUILD = 181;
    static inline const QString VERSION = QString("%1.%2.%3.%4").arg(MAJOR).arg(MINOR).arg(REV).arg(BUILD);

    // Views and windows, as the server knows them.
    static inline const QString AUTHORIZATION_VIEW = "authorizationView";
    static inline const QString PERSONAL_DATA_VIEW = "personalDataView";
    static inline const QString RECOVERY_VIEW = "recoveryView";
    static inline const QString CONFERENCE_VIEW = "conferenceView";
    static inline const QString CHAT_VIEW = "chatView";
    static inline const QString USERS_LIST_VIEW = "usersListView";
    static inline const QString SHARE_WINDOW = "shareWindow";
    static inline const QString POLL_VIEW = "pollWindow";

    // What the names of streams begin with: the user's id, or the share area's for a video, follows.
    static inline const QString BROADCAST_STREAM = "stream$";
    static inline const QString VIDEO_NAME = "video";
    static inline const QString DESKTOP_STREAM = "dsk_";

    // Calls from the server that are too many for the log.
    static inline const QStringList EXLUDED_METHODS = {"setMouse", "setDesktopImageData", "setPointer",
                                                       "addMessages"};
    // Commands that should not go out twice in a row.
    static inline const QStringList CHECK_DOUBLE_CALL_METHODS = {"record.setSettingsParameter"};

    // Of recordings: the format that we read, and the extension of their files.
    static constexpr int RECORD_VERSION = 5;
    static inline const QString RECORD_EXTENSION = "zpvr";

    // The record of the participant's small choices.
    static inline const QString ROOM_COOKIES = "zelvora/palvant/cookies";
    // The local port of the newer desktop-sharing companion.
    static constexpr int NEW_DESKTOP_PORT = 12346;

    static inline const QString ALL_RECOURCES = "allRecources";
    static inline const QString SHARED_RECOURCES = "sharedRecources";
    static inline const QString UPLOADING_RECOURCES = "uploadingRecources";
    static inline const QString MIC = "mic";
    static inline const QString CAM = "cam";
    static inline const QString INFO = "info";
    static inline const QString NOTE = "note";
    static inline const QString GOOD = "good";
    static inline const QString NORMAL = "normal";
    static inline const QString BAD = "bad";

    // For the web page around the client: tells which browser it is.
    static inline const QString CHECK_VERSION =
        "function () { return {BrowserCodeName: navigator.appCodeName, BrowserAppName: navigator.appName, "
        "BrowserVersion: navigator.appVersion, Platform: navigator.platform, UserAgent: "
        "navigator.userAgent}; }";
};

} // namespace palvant
