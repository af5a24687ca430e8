#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// What the server objects to in a profile. The profile may lack the field.
struct FieldValidationResult final : PlainRecord<FieldValidationResult, IConvertable> {
    QString fieldName;
    QString validationMessage;
    auto fields() { return std::tie(fieldName, validationMessage); }
};

} // namespace palvant::personaldata
