#pragma once

#include "core/connection/ParamsReader.h"

namespace palvant::polls {

// One of the answers that a poll offers.
class VariantVO final : public WireRecord {
public:
    Field<QString> value{this, "value"}; // its id within the poll; empty while the poll is being made
    Field<QString> text{this, "text"};
    // Stands for an answer in the participant's own words. It doesn't travel.
    Field<bool> free{this, "free"};

    void update(const VariantVO &other);

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return text; }
};

} // namespace palvant::polls
