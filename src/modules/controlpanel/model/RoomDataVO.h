#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::controlpanel {

// What participants and invited people get to know about the room. The dates are texts for the screen.
class RoomDataVO final : public PlainRecord<RoomDataVO> {
public:
    Field<QString> startDate{this, "startDate"};
    Field<QString> endDate{this, "endDate"};
    Field<QString> name{this, "name"};
    Field<QString> guestLink{this, "guestLink"};
    Field<QString> guestPassword{this, "guestPassword"};
    Field<QString> mobileCode{this, "mobileCode"};
    auto fields() { return std::tie(startDate, endDate, name, guestLink, guestPassword, mobileCode); }

    QString lineOfText() const override { return name; }
};

} // namespace palvant::controlpanel
