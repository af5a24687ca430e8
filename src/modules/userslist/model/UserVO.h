#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::userslist {

// Somebody in the room, and what they are doing.
class UserVO final : public PlainRecord<UserVO> {
public:
    // Of a device; whatever else the server says counts as no right to use it.
    static inline const QString ON = "on", OFF = "off", NO_RIGHTS = "noRights";
    // Of emotions; the empty text is none.
    static inline const QString AGREE = "0", DISAGREE = "1", SAD = "2";

    Field<QString> id{this, "id"};
    Field<QString> name{this, "name", {}, Announce::Changes, trimmed};
    Field<QString> role{this, "role"}; // a role's id; empty for somebody with rights of their own
    Field<QString> audioStatus{this, "audioStatus"};
    Field<QString> videoStatus{this, "videoStatus"};
    Field<bool> hand{this, "hand"};
    Field<QString> emotions{this, "emotions"};
    Field<QString> desktopStatus{this, "desktopStatus"};
    // The address of a picture. One without a protocol is completed with the portal's.
    Field<QString> image{this, "image", {}, Announce::Changes, completed};
    auto fields() {
        return std::tie(id, name, role, audioStatus, videoStatus, hand, emotions, desktopStatus, image);
    }

    // What a presence check has found out. It doesn't travel.
    Field<bool> active{this, "active"};
    Field<bool> ready{this, "ready"};

    // The portal's address, as the conference model has it.
    static inline QString portalAddress;

    // The name as lists show it.
    QString lineOfText() const override;
    QString description() const override;

private:
    static QString trimmed(QString name);
    static QString completed(QString address);
};

} // namespace palvant::userslist
