#pragma once

#include <QStringList>

namespace palvant {

// Names and numbers that the whole system shares. Servers, stored files and other programs rely on the
// values.
class Const {
public:
    static inline const QString VERSION = "4.6.12.181";

    // Views and windows, as the server knows them.
    static inline const QString AUTHORIZATION_VIEW = "authorizationView";
    static inline const QString PERSONAL_DATA_VIEW = "personalDataView";
    static inline const QString RECOVERY_VIEW = "recoveryView";
    static inline const QString CONFERENCE_VIEW = "conferenceView";
    static inline const QString CHAT_VIEW = "chatView";
    static inline const QString USERS_LIST_VIEW = "usersListView";
    static inline const QString SHARE_WINDOW = "shareWindow";
    static inline const QString POLL_VIEW = "pollWindow";

    // What the names of participants' streams begin with: the user's id follows.
    static inline const QString BROADCAST_STREAM = "stream$";

    // Of recordings: the one version that is read, and the extension of the file with the calls.
    static constexpr int RECORD_VERSION = 5;
    static inline const QString RECORD_EXTENSION = "zpvr";
    static inline const QString ARCHIVE_EXTENSION = "zpvor"; // of the archive around it

    // Calls from the server that are too many for the log.
    static inline const QStringList EXLUDED_METHODS = {"setMouse", "setDesktopImageData", "setPointer",
                                                       "addMessages"};
    // Commands that should not go out twice in a row.
    static inline const QStringList CHECK_DOUBLE_CALL_METHODS = {"record.setSettingsParameter"};

    // The record of the participant's small choices.
    static inline const QString ROOM_COOKIES = "zelvora/palvant/cookies";
};

} // namespace palvant
