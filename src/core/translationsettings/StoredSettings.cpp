#include "core/translationsettings/StoredSettings.h"

#include "core/Const.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/store/Cookies.h"
#include "platform/media/Camera.h"

namespace palvant {

using Manager = TranslationSettingsManager;

namespace {

// The participant's own preset is stored field by field.
struct OwnPreset {
    QString prefix;
    QStringList fields;

    void read(Record &preset) const {
        for (const QString &field : fields) {
            if (const QVariant value = StoredSettings::read(prefix + field); value.isValid())
                preset.field(field)->setVariant(value);
        }
    }
    void write(const Record &from, Record &preset) const {
        for (const QString &field : fields) {
            preset.field(field)->setVariant(from.field(field)->toVariant());
            StoredSettings::write(prefix + field, preset.field(field)->toVariant());
        }
    }
};

const OwnPreset &ownCamera() {
    static const OwnPreset preset{
        "cam_", {"bitRate", "frameRate", "ratio", "width", "height", "keyFrame", "minQuality", "useH264"}};
    return preset;
}

const OwnPreset &ownEcho() {
    static const OwnPreset preset{"mic_", {"mode", "echoPath", "nonLinearProcessing", "autoGain"}};
    return preset;
}

void activate(const std::shared_ptr<EchoPreset> &manual) {
    Manager &manager = Manager::instance();
    if (const auto before = manager.activeEchoPreset())
        before->isDefault = false;
    manual->isDefault = true;
    manager.activeEchoPreset = manual;
    manager.setMicrophoneOptions();
}

// Where the chosen device is in the current list, or -1. It is found by its name, since devices can have come
// and gone since the other list was made.
int placeOf(const QVariantList &devices, int index, const QVariantList &now) {
    return index < 0 ? -1 : int(now.indexOf(devices.value(index)));
}

void takeCamera(const UserBroadcastingSettings &wanted, const UserBroadcastingSettings &held) {
    Manager &manager = Manager::instance();
    const int camera = placeOf(wanted.camList, wanted.selectedCameraIndex, held.camList);
    if (camera >= 0 && camera != held.selectedCameraIndex) {
        StoredSettings::write("settings_cameraName", held.camList->at(camera));
        manager.currentCameraIndex = camera;
    }
    const bool isManual = wanted.manualVideoSettings;
    const VideoPreset &preset = *wanted.videoSettings;
    if (isManual == held.manualVideoSettings &&
        (isManual ? preset.equals(held.videoSettings.get()) : preset.name() == held.videoSettings->name()))
        return;
    manager.setManualVideoSettings(isManual);
    if (isManual) {
        const auto values = preset.clone();
        if (values->width <= 0 || values->height <= 0) {
            const auto before = manager.manualVideoPreset();
            const QSize last = before ? QSize(before->width, before->height) : QSize();
            const QSize size = last.isEmpty() ? media::Camera::Settings().size : last;
            values->width = size.width();
            values->height = size.height();
        }
        if (!manager.manualVideoPreset())
            manager.manualVideoPreset = values;
        ownCamera().write(*values, *manager.manualVideoPreset());
        manager.activeVideoPreset = manager.manualVideoPreset;
        manager.setCameraOptions();
    } else {
        manager.setActiveVideoPreset(preset.name);
    }
    if (const auto active = manager.activeVideoPreset())
        StoredSettings::write("default_video_preset", active->name());
}

void takeEcho(const UserBroadcastingSettings &wanted, const UserBroadcastingSettings &held) {
    Manager &manager = Manager::instance();
    if (wanted.useEcho != held.useEcho) {
        StoredSettings::write("settings_isEcho", wanted.useEcho());
        manager.useEcho = wanted.useEcho;
    }
    const bool isManual = wanted.manualAudioSettings;
    const EchoPreset &preset = *wanted.echoSettings;
    if (isManual == held.manualAudioSettings &&
        (isManual ? preset.equals(held.echoSettings.get()) : preset.name() == held.echoSettings->name()))
        return;
    manager.setManualAudioSettings(isManual);
    if (isManual) {
        if (!manager.manualEchoPreset())
            manager.manualEchoPreset = preset.clone();
        ownEcho().write(preset, *manager.manualEchoPreset());
        activate(manager.manualEchoPreset);
    } else {
        StoredSettings::write("default_echo_preset", preset.name());
        manager.setDefaultEchoPreset(preset.name);
    }
}

void takeMicrophone(const UserBroadcastingSettings &wanted, const UserBroadcastingSettings &held) {
    Manager &manager = Manager::instance();
    const int microphone = placeOf(wanted.micList, wanted.selectedMicrophoneIndex, held.micList);
    if (microphone >= 0 && microphone != held.selectedMicrophoneIndex) {
        StoredSettings::write("settings_microphoneName", held.micList->at(microphone));
        manager.currentMicrophoneIndex = microphone;
    }
    if (!held.micList->isEmpty() && wanted.micGain != held.micGain)
        manager.micGain = wanted.micGain;
    if (wanted.audioSettings->name() != held.audioSettings->name()) {
        StoredSettings::write("default_audio_preset", wanted.audioSettings->name());
        manager.setDefaultAudioPreset(wanted.audioSettings->name);
    }
}

} // namespace

QVariant StoredSettings::read(const QString &key) {
    return Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, key);
}

void StoredSettings::write(const QString &key, const QVariant &value) {
    Cookies::i().setCookies(Const::ROOM_COOKIES, key, value);
}

void StoredSettings::restore(const TranslationSettings &room) {
    Manager &manager = Manager::instance();
    if (manager.manualAudioSettings() && read("mic_mode").isValid()) {
        if (const auto manual = manager.manualEchoPreset()) {
            ownEcho().read(*manual);
            activate(manual);
        }
    } else if (const QString name = read("default_echo_preset").toString(); !name.isEmpty()) {
        manager.setDefaultEchoPreset(name);
    } else if (const QString mode = read("settings_isEchoQuality").toString(); !mode.isNull()) {
        // Earlier versions stored the mode instead of the preset.
        for (const auto &preset : manager.echoPreset) {
            if (preset->mode() == mode)
                manager.setDefaultEchoPreset(preset->name);
        }
    }
    if (const QString name = read("default_audio_preset").toString(); !name.isEmpty())
        manager.setDefaultAudioPreset(name);
    if (const auto manual = manager.manualVideoPreset(); manual && read("cam_bitRate").isValid())
        ownCamera().read(*manual);
    if (const QString name = read("default_video_preset").toString(); !name.isEmpty())
        manager.setActiveVideoPreset(name);
    const QVariant useEcho = read("settings_isEcho");
    manager.useEcho = useEcho.isValid() ? useEcho.toBool() : room.useEcho;
}

void StoredSettings::save(const UserBroadcastingSettings &settings) {
    const auto held = Manager::instance().userSettings();
    takeCamera(settings, *held);
    takeEcho(settings, *held);
    takeMicrophone(settings, *held);
}

} // namespace palvant
