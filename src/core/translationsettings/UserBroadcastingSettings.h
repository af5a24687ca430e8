#pragma once

#include "core/translationsettings/EchoPreset.h"
#include "core/translationsettings/VideoPreset.h"

namespace palvant {

// The devices of one participant, and their settings.
class UserBroadcastingSettings final : public WireRecord {
public:
    Field<QVariantList> camList{this, "camList"}; // names
    Field<QVariantList> micList{this, "micList"};
    Field<int> selectedCameraIndex{this, "selectedCameraIndex", -1};
    Field<int> selectedMicrophoneIndex{this, "selectedMicrophoneIndex", -1};
    Field<bool> manualVideoSettings{this, "manualVideoSettings"};
    Field<bool> manualAudioSettings{this, "manualAudioSettings"};
    Field<int> micGain{this, "micGain"};
    Field<int> encodeQuality{this, "encodeQuality"};
    // These are never null. A missing preset is one with empty values.
    std::shared_ptr<VideoPreset> videoSettings = std::make_shared<VideoPreset>();
    std::shared_ptr<AudioPreset> audioSettings = std::make_shared<AudioPreset>();
    std::shared_ptr<EchoPreset> echoSettings = std::make_shared<EchoPreset>();
    Field<bool> useEcho{this, "useEcho"};

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    // The name and the value of each field, for the log.
    QString toString() const;
};

} // namespace palvant
