#include "modules/polls/model/PollVO.h"

namespace palvant::polls {

void PollVO::update(const PollVO &other) {
    type = other.type;
    pollID = other.pollID;
    name = other.name;
    open = other.open;
    freeAnswer = other.freeAnswer;
    updateVariants(std::vector<VariantPointer>(other.variants.begin(), other.variants.end()));
    showResults = other.showResults;
    started = other.started;
}

void PollVO::updateVariants(const std::vector<VariantPointer> &incoming) {
    QSet<QString> values;
    for (const VariantPointer &variant : incoming) {
        values.insert(variant->value);
        if (const VariantPointer held = getVariantByValue(variant->value))
            held->update(*variant);
        else
            variants.append(variant);
    }
    variants.removeIf([&](const VariantVO &variant) { return !values.contains(variant.value); });
}

VariantPointer PollVO::getVariantByValue(const QString &value) const {
    return variants.find([&](const VariantVO &variant) { return variant.value == value; });
}

void PollVO::write(ParamsReader &out) const {
    out.writeString(type);
    out.writeString(pollID);
    out.writeString(name);
    out.writeBoolean(open);
    out.writeBoolean(freeAnswer);
    out.writeArray(variants);
    out.writeBoolean(showResults);
    out.writeBoolean(started);
}

void PollVO::read(ParamsReader &in) {
    type = in.readString();
    pollID = in.readString();
    name = in.readString();
    open = in.readBoolean();
    freeAnswer = in.readBoolean();
    updateVariants(in.readArray<VariantVO>());
    showResults = in.readBoolean();
    started = in.readBoolean();
}

} // namespace palvant::polls
