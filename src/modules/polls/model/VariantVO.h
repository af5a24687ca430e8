#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::polls {

// One of the answers that a poll offers.
class VariantVO final : public PlainRecord<VariantVO> {
public:
    Field<QString> value{this, "value"}; // its id within the poll; empty while the poll is being made
    Field<QString> text{this, "text"};
    auto fields() { return std::tie(value, text); }

    // The variant stands for an answer in the participant's own words. This isn't sent to the server.
    Field<bool> free{this, "free"};

    QString lineOfText() const override { return text; }
};

} // namespace palvant::polls
