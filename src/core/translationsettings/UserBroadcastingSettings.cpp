#include "core/translationsettings/UserBroadcastingSettings.h"

#include "lib/texts/Placeholders.h"

namespace palvant {

static QString textOf(const Record &record) {
    QStringList values;
    for (const FieldBase *field : record.fields())
        values.append(field->name() + ": " + palvant::textOf(field->toVariant()));
    return values.join(", ");
}

void UserBroadcastingSettings::write(ParamsReader &out) const {
    out.writeIndefiniteArray(camList);
    out.writeIndefiniteArray(micList);
    out.writeInt(selectedCameraIndex);
    out.writeInt(selectedMicrophoneIndex);
    out.writeBoolean(manualVideoSettings);
    out.writeBoolean(manualAudioSettings);
    out.writeInt(micGain);
    out.writeInt(encodeQuality);
    out.writeObject(*videoSettings);
    out.writeObject(*audioSettings);
    out.writeObject(*echoSettings);
    out.writeBoolean(useEcho);
}

void UserBroadcastingSettings::read(ParamsReader &in) {
    camList = in.readIndefiniteArray();
    micList = in.readIndefiniteArray();
    selectedCameraIndex = in.readInt();
    selectedMicrophoneIndex = in.readInt();
    manualVideoSettings = in.readBoolean();
    manualAudioSettings = in.readBoolean();
    micGain = in.readInt();
    encodeQuality = in.readInt();
    videoSettings = in.readObject<VideoPreset>();
    audioSettings = in.readObject<AudioPreset>();
    echoSettings = in.readObject<EchoPreset>();
    useEcho = in.readBoolean();
}

QString UserBroadcastingSettings::toString() const {
    return QString("%1, videoSettings: {%2}, audioSettings: {%3}, echoSettings: {%4}")
        .arg(textOf(*this), textOf(*videoSettings), textOf(*audioSettings), textOf(*echoSettings));
}

} // namespace palvant
