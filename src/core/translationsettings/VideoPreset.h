#pragma once

#include "core/translationsettings/Preset.h"

namespace palvant {

// The size of the camera's pictures, and how they are encoded.
class VideoPreset final : public Preset {
public:
    Field<int> bitRate{this, "bitRate"}; // kbit/s; 0: no limit
    Field<int> frameRate{this, "frameRate"};
    Field<QString> ratio{this, "ratio"}; // "4:3"
    Field<int> width{this, "width"};
    Field<int> height{this, "height"};
    Field<int> keyFrame{this, "keyFrame"}; // one of so many pictures is a key frame
    Field<int> minQuality{this, "minQuality"};
    Field<bool> useH264{this, "useH264", false, Announce::Changes, whereAvailable};
    Field<bool> isEnabled{this, "isEnabled"}; // whether the participant may choose this preset

    bool equals(const Preset *other) const override;
    std::shared_ptr<VideoPreset> clone() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

private:
    static bool whereAvailable(bool useH264);
    auto values() const {
        return std::tuple(bitRate(), frameRate(), ratio(), width(), height(), keyFrame(), minQuality(),
                          useH264(), isEnabled());
    }
};

} // namespace palvant
