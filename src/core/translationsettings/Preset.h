#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant {

// One of the room's choices for how a participant broadcasts.
class Preset : public WireRecord {
public:
    Field<QString> name{this, "name"};
    Field<QString> caption{this, "caption"}; // for the participant
    Field<bool> isDefault{this, "isDefault"};
    Field<bool> isManual{this, "isManual"}; // its values are the participant's own

    // Whether both stand for the same choice. False for nullptr.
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

// Its place in the room's list says how well the voice is encoded.
using AudioPreset = Preset;

} // namespace palvant
