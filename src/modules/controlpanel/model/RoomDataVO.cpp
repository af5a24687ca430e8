#include "modules/controlpanel/model/RoomDataVO.h"

namespace palvant::controlpanel {

void RoomDataVO::write(ParamsReader &out) const {
    for (auto *field : {&startDate, &endDate, &name, &guestLink, &guestPassword, &mobileCode})
        out.writeString(*field);
}

void RoomDataVO::read(ParamsReader &in) {
    for (auto *field : {&startDate, &endDate, &name, &guestLink, &guestPassword, &mobileCode})
        *field = in.readString();
}

} // namespace palvant::controlpanel
