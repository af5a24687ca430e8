#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// What the server objects to in a profile. The field may be none of that profile.
struct FieldValidationResult final : PlainRecord<FieldValidationResult, IConvertable> {
    QString fieldName;
    QString validationMessage;
    auto fields() { return std::tie(fieldName, validationMessage); }
};

} // namespace palvant::personaldata
