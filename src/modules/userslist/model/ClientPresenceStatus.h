#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::userslist {

// One participant's answer to a presence check.
struct ClientPresenceStatus final : PlainRecord<ClientPresenceStatus, IConvertable> {
    QString id;
    bool active = false;
    bool ready = false;
    auto fields() { return std::tie(id, active, ready); }
};

} // namespace palvant::userslist
