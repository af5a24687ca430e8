#include "core/translationsettings/VideoPreset.h"

#include "core/translationsettings/TranslationSettingsManager.h"

namespace palvant {

bool VideoPreset::whereAvailable(bool useH264) {
    return useH264 && TranslationSettingsManager::instance().isH264;
}

bool VideoPreset::equals(const Preset *other) const {
    const auto *video = dynamic_cast<const VideoPreset *>(other);
    return video && Preset::equals(other) && values() == video->values();
}

std::shared_ptr<VideoPreset> VideoPreset::clone() const {
    return ParamsReader(toArgument(*this).toList()).readObject<VideoPreset>();
}

void VideoPreset::write(ParamsReader &out) const {
    Preset::write(out);
    out.writeInt(bitRate);
    out.writeInt(frameRate);
    out.writeString(ratio);
    out.writeInt(width);
    out.writeInt(height);
    out.writeInt(keyFrame);
    out.writeInt(minQuality);
    out.writeBoolean(useH264);
    out.writeBoolean(isEnabled);
}

void VideoPreset::read(ParamsReader &in) {
    Preset::read(in);
    bitRate = in.readInt();
    frameRate = in.readInt();
    ratio = in.readString();
    width = in.readInt();
    height = in.readInt();
    keyFrame = in.readInt();
    minQuality = in.readInt();
    useH264 = in.readBoolean();
    isEnabled = in.readBoolean();
}

} // namespace palvant
