#pragma once

#include "core/connection/ParamsReader.h"

namespace palvant::personaldata {

// What the server objects to in a profile. The field may be none of that profile.
struct FieldValidationResult final : IConvertable {
    void read(ParamsReader &in) override {
        fieldName = in.readString();
        validationMessage = in.readString();
    }
    void write(ParamsReader &out) const override {
        out.writeString(fieldName);
        out.writeString(validationMessage);
    }

    QString fieldName;
    QString validationMessage;
};

} // namespace palvant::personaldata
