#include "modules/polls/model/VariantVO.h"

namespace palvant::polls {

void VariantVO::update(const VariantVO &other) {
    value = other.value;
    text = other.text;
}

void VariantVO::write(ParamsReader &out) const {
    out.writeString(value);
    out.writeString(text);
}

void VariantVO::read(ParamsReader &in) {
    value = in.readString();
    text = in.readString();
}

} // namespace palvant::polls
