#pragma once

#include "core/connection/ParamsReader.h"

namespace palvant::userslist {

// One participant's answer to a presence check.
struct ClientPresenceStatus final : IConvertable {
    QString id;
    bool active = false;
    bool ready = false;

    void write(ParamsReader &out) const override {
        out.writeString(id);
        out.writeBoolean(active);
        out.writeBoolean(ready);
    }
    void read(ParamsReader &in) override {
        id = in.readString();
        active = in.readBoolean();
        ready = in.readBoolean();
    }
};

} // namespace palvant::userslist
