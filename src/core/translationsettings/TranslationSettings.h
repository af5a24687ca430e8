#pragma once

#include "core/translationsettings/EchoPreset.h"
#include "core/translationsettings/VideoPreset.h"

namespace palvant {

// The room's settings for broadcasts.
struct TranslationSettings final : IConvertable {
    std::vector<std::shared_ptr<VideoPreset>> videoSettings;
    std::vector<std::shared_ptr<AudioPreset>> audioSettings;
    std::vector<std::shared_ptr<EchoPreset>> echoSettings;
    bool useEcho = false;
    int translationsLimit = 0; // how many can broadcast at the same time; negative: any number

    void write(ParamsReader &out) const override {
        out.writeArray(videoSettings);
        out.writeArray(audioSettings);
        out.writeArray(echoSettings);
        out.writeBoolean(useEcho);
        out.writeInt(translationsLimit);
    }
    void read(ParamsReader &in) override {
        videoSettings = in.readArray<VideoPreset>();
        audioSettings = in.readArray<AudioPreset>();
        echoSettings = in.readArray<EchoPreset>();
        useEcho = in.readBoolean();
        translationsLimit = in.readInt();
    }
};

} // namespace palvant
