#pragma once

#include "core/translationsettings/Preset.h"

namespace palvant {

// How the microphone removes the sound that the program plays.
class EchoPreset final : public Preset {
public:
    Field<QString> mode{this, "mode"};
    Field<QString> echoPath{this, "echoPath"}; // a number as text
    Field<bool> nonLinearProcessing{this, "nonLinearProcessing"};
    Field<bool> autoGain{this, "autoGain"};

    bool equals(const Preset *other) const override;
    std::shared_ptr<EchoPreset> clone() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    auto values() const { return std::tuple(mode(), echoPath(), nonLinearProcessing(), autoGain()); }
};

} // namespace palvant
