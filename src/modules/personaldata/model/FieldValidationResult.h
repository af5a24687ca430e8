#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// An objection of the server to a profile. The profile may have no field of this name.
struct FieldValidationResult final : PlainRecord<FieldValidationResult, IConvertable> {
    QString fieldName;
    QString validationMessage;
    auto fields() { return std::tie(fieldName, validationMessage); }
};

} // namespace palvant::personaldata
