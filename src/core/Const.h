#pragma once

#include <QStringList>

namespace palvant {

// Names and numbers that the whole system uses. Servers, stored files and other programs rely on these
// values.
class Const {
public:
    static inline const QString VERSION = "4.6.12.181";

    // Names of views and windows. The server uses the same ones.
    static inline const QString AUTHORIZATION_VIEW = "authorizationView";
    static inline const QString PERSONAL_DATA_VIEW = "personalDataView";
    static inline const QString RECOVERY_VIEW = "recoveryView";
    static inline const QString CONFERENCE_VIEW = "conferenceView";
    static inline const QString CHAT_VIEW = "chatView";
    static inline const QString USERS_LIST_VIEW = "usersListView";
    static inline const QString SHARE_WINDOW = "shareWindow";
    static inline const QString POLL_VIEW = "pollWindow";

    // The name of a participant's stream is this text, followed by the user's id.
    static inline const QString BROADCAST_STREAM = "stream$";

    // The only version of recordings that can be read, and the extension of the file with the recorded calls.
    static constexpr int RECORD_VERSION = 5;
    static inline const QString RECORD_EXTENSION = "zpvr";
    static inline const QString ARCHIVE_EXTENSION = "zpvor"; // the extension of the archive that contains it

    // Calls from the server that come too often for the log.
    static inline const QStringList EXLUDED_METHODS = {"setMouse", "setDesktopImageData", "setPointer",
                                                       "addMessages"};
    // Commands that should not be sent twice in a row.
    static inline const QStringList CHECK_DOUBLE_CALL_METHODS = {"record.setSettingsParameter"};

    // The record of the participant's small settings: see lib/store/Cookies.h.
    static inline const QString ROOM_COOKIES = "zelvora/palvant/cookies";
};

} // namespace palvant
