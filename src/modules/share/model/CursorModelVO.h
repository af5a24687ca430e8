#pragma once

#include "lib/records/ParamsReader.h"

#include <limits>

namespace palvant::share {

// The pointer of an area, which one participant at a time moves and all see.
class CursorModelVO final : public PlainRecord<CursorModelVO> {
public:
    // Its upper left corner, from 0 to 1 across and down the page. NaN until it has had a place.
    Field<double> x{this, "x", std::numeric_limits<double>::quiet_NaN()};
    Field<double> y{this, "y", std::numeric_limits<double>::quiet_NaN()};
    Field<bool> isVisible{this, "isVisible"};
    Field<QString> userId{this, "userId"}; // the participant who holds it; empty while it is free
    Field<QString> shareAreaId{this, "shareAreaId"};
    auto fields() { return std::tie(x, y, isVisible, userId, shareAreaId); }
};

} // namespace palvant::share
