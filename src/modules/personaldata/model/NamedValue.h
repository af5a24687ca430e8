#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::personaldata {

// One line in the tip about a participant, such as "E-mail" and the address.
class NamedValue final : public PlainRecord<NamedValue> {
public:
    Field<QString> id{this, "id"};
    Field<QString> name{this, "name"};
    auto fields() { return std::tie(id, name); }
};

} // namespace palvant::personaldata
