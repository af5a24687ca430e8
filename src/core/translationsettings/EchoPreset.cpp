#include "core/translationsettings/EchoPreset.h"

namespace palvant {

bool EchoPreset::equals(const Preset *other) const {
    const auto *echo = dynamic_cast<const EchoPreset *>(other);
    return echo && Preset::equals(other) && values() == echo->values();
}

std::shared_ptr<EchoPreset> EchoPreset::clone() const {
    return ParamsReader(toArgument(*this).toList()).readObject<EchoPreset>();
}

void EchoPreset::write(ParamsReader &out) const {
    Preset::write(out);
    out.writeString(mode);
    out.writeString(echoPath);
    out.writeBoolean(nonLinearProcessing);
    out.writeBoolean(autoGain);
}

void EchoPreset::read(ParamsReader &in) {
    Preset::read(in);
    mode = in.readString();
    echoPath = in.readString();
    nonLinearProcessing = in.readBoolean();
    autoGain = in.readBoolean();
}

} // namespace palvant
