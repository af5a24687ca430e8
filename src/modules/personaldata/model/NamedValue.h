#pragma once

#include "core/connection/ParamsReader.h"

namespace palvant::personaldata {

// One line of what is told about a participant in passing: "E-mail", and the address.
class NamedValue final : public WireRecord {
public:
    void read(ParamsReader &in) override {
        id = in.readString();
        name = in.readString();
    }
    void write(ParamsReader &out) const override {
        out.writeString(id);
        out.writeString(name);
    }

    Field<QString> id{this, "id"};
    Field<QString> name{this, "name"};
};

} // namespace palvant::personaldata
