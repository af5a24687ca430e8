#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant {

// One of the qualities in which the room lets a participant broadcast.
class Preset : public WireRecord {
public:
    Field<QString> name{this, "name"};
    Field<QString> caption{this, "caption"}; // the name that the participant sees
    Field<bool> isDefault{this, "isDefault"};
    Field<bool> isManual{this, "isManual"}; // the participant sets its values

    // Whether both are the same choice. False for nullptr.
    virtual bool equals(const Preset *other) const {
        return other && name() == other->name() && caption() == other->caption();
    }

    void write(ParamsReader &out) const override {
        out.writeString(name);
        out.writeString(caption);
        out.writeBoolean(isDefault);
        out.writeBoolean(isManual);
    }
    void read(ParamsReader &in) override {
        name = in.readString();
        caption = in.readString();
        isDefault = in.readBoolean();
        isManual = in.readBoolean();
    }
    QString lineOfText() const override { return caption; }
};

// The later it stands in the room's list, the better the voice is encoded.
using AudioPreset = Preset;

} // namespace palvant
