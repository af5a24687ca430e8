#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::userslist {

// A participant in the room, and what they are doing.
class UserVO final : public PlainRecord<UserVO> {
public:
    // The status of a device. Any other value from the server means the same as NO_RIGHTS.
    static inline const QString ON = "on", OFF = "off", NO_RIGHTS = "noRights";
    // The values of `emotions`. An empty text means no emotion.
    static inline const QString AGREE = "0", DISAGREE = "1", SAD = "2";

    Field<QString> id{this, "id"};
    Field<QString> name{this, "name", {}, Announce::Changes, trimmed}; // a very long one is cut
    Field<QString> role{this, "role"}; // the id of the role; empty if the participant has rights of their own
    Field<QString> audioStatus{this, "audioStatus"};
    Field<QString> videoStatus{this, "videoStatus"};
    Field<bool> hand{this, "hand"};
    Field<QString> emotions{this, "emotions"};
    Field<QString> desktopStatus{this, "desktopStatus"};
    // The address of the participant's picture. If it has no protocol, the portal's address is put before it.
    Field<QString> image{this, "image", {}, Announce::Changes, completed};
    auto fields() {
        return std::tie(id, name, role, audioStatus, videoStatus, hand, emotions, desktopStatus, image);
    }

    // What a presence check has found out. These two are not part of the record that the server sends.
    Field<bool> active{this, "active"};
    Field<bool> ready{this, "ready"};

    // The conference model sets this.
    static inline QString portalAddress;

    // The name in one line, as lists show it.
    QString lineOfText() const override;
    QString description() const override;

private:
    static QString trimmed(QString name);
    static QString completed(QString address);
};

} // namespace palvant::userslist
