#pragma once

#include "core/translationsettings/TranslationSettings.h"
#include "core/translationsettings/UserBroadcastingSettings.h"
#include "lib/records/ObservableList.h"
#include "platform/device/Device.h"
#include "platform/media/Camera.h"
#include "platform/media/Microphone.h"

#include <optional>

namespace palvant {

// The participant's camera and microphone: whether they may be used, which ones they are, and how they are
// set. It publishes nothing itself.
class TranslationSettingsManager final : public Record {
    Q_OBJECT

public:
    using VideoPointer = std::shared_ptr<VideoPreset>;
    using AudioPointer = std::shared_ptr<AudioPreset>;
    using EchoPointer = std::shared_ptr<EchoPreset>;

    // The answers of the device. Unknown: it has no such thing, or asking failed.
    static inline const QString GRANTED = "granted";
    static inline const QString DENIED = "denied";
    static inline const QString UNKNOWN = "unknown";

    static inline const QString FRONT = "front";
    static inline const QString BACK = "back";

    static TranslationSettingsManager &instance();
    // Reads what is stored.
    TranslationSettingsManager();

    static bool isCameraPermissionGranted();
    static bool isMicrophonePermissionGranted();
    // The answer comes once: at once when access is granted already, else when the participant has given it.
    using Answered = std::function<void(const QString &answer)>;
    static void requestCamera(Answered answered);
    static void requestMicrophone(Answered answered);
    // The device has no microphone, or no camera: whoever wanted it says so.
    static bool showAlert(bool isMicrophone);

    // The first one there; none when there is none.
    static std::optional<DeviceCamera> getCameraByLocation(const QString &position);
    // The last one when none has that name; none only without any camera.
    static std::optional<DeviceCamera> getCameraByName(const QString &name);
    // How the choice of a camera is kept: "front", "back", or its name where it is at neither side.
    static QString getCameraPosition(const DeviceCamera &camera);

    // None where there is none. They keep their settings while nobody uses them.
    media::Camera *camera();
    media::Microphone *microphone();
    std::optional<DeviceCamera> chosenCamera() const;

    // Every write of these takes effect at once, and the last two are kept for the next start.
    Field<QString> mobileCamera{this, "mobileCamera", {}, Announce::EveryWrite}; // the phone's choice
    Field<int> currentCameraIndex{this, "currentCameraIndex", -1, Announce::EveryWrite};
    Field<int> currentMicrophoneIndex{this, "currentMicrophoneIndex", -1, Announce::EveryWrite};
    Field<int> micGain;
    Field<bool> useEcho{this, "useEcho", false, Announce::EveryWrite};

    // Whether the manual presets are in force. Kept as well.
    bool manualVideoSettings() const;
    void setManualVideoSettings(bool manual);
    bool manualAudioSettings() const;
    void setManualAudioSettings(bool manual);

    // What this program can do, known once it may use the devices.
    Field<bool> isH264{this, "isH264"};
    Field<bool> isEcho{this, "isEcho"};

    // The room's, as they came: each record of them replaces the one before.
    void setPresets(const TranslationSettings &settings);
    void setDefaultVideoPreset(const QString &name);
    void setDefaultAudioPreset(const QString &name);
    void setDefaultEchoPreset(const QString &name);
    void setActiveVideoPreset(const QString &name); // of a manual and a listed one, the latter

    ObservableList<VideoPreset> videoPreset;
    ObservableList<AudioPreset> audioPreset;
    ObservableList<EchoPreset> echoPreset;
    // The place of the first one that stands for the same choice; -1 for none.
    int checkForDefaultVideoPresetIndex(const Preset *preset) const { return placeOf(videoPreset, preset); }
    int checkForDefaultAudioPresetIndex(const Preset *preset) const { return placeOf(audioPreset, preset); }
    int checkForDefaultEchoPresetIndex(const Preset *preset) const { return placeOf(echoPreset, preset); }
    // Apart from the lists, and as they were when they came.
    Field<VideoPointer> manualVideoPreset{this, "manualVideoPreset"};
    Field<EchoPointer> manualEchoPreset{this, "manualEchoPreset"};
    Field<VideoPointer> manualDefaultVideoPreset{this, "manualDefaultVideoPreset"};
    Field<EchoPointer> manualDefaultEchoPreset{this, "manualDefaultEchoPreset"};
    // In force. Whoever writes these has the options set after it.
    Field<VideoPointer> activeVideoPreset{this, "activeVideoPreset"};
    Field<AudioPointer> activeAudioPreset{this, "activeAudioPreset"};
    Field<EchoPointer> activeEchoPreset{this, "activeEchoPreset"};
    Field<VideoPointer> defaultActiveVideoPreset{this, "defaultActiveVideoPreset"};
    Field<EchoPointer> defaultActiveEchoPreset{this, "defaultActiveEchoPreset"};
    Field<int> encodeQuality{this, "encodeQuality", ENCODE_QUALITY};
    static int encodeQualityAt(int place); // of the audio preset in the room's list
    void setCameraOptions();
    void setMicrophoneOptions();
    void changeH264(); // of the camera's options only this one

    Field<int> translationsLimit{this, "translationsLimit"}; // the room's, of broadcasters; negative: none

    // What the participant broadcasts with, as copies.
    std::shared_ptr<UserBroadcastingSettings> userSettings() const;

signals:
    void cameraChanged(); // another one was chosen

private:
    static constexpr int ENCODE_QUALITY = 7; // until a preset decides

    void findDevices();
    void initCamera();
    void initMicrophone();
    void apply(const QString &field);

    void add(const VideoPointer &preset);
    void add(const AudioPointer &preset);
    void add(const EchoPointer &preset);
    void makeDefault(const VideoPointer &preset);
    void makeDefault(const AudioPointer &preset);
    void makeDefault(const EchoPointer &preset);
    template<class Kind>
    static int placeOf(const ObservableList<Kind> &presets, const Preset *preset) {
        return int(presets.indexOf(presets.find([&](const Kind &one) { return one.equals(preset); })));
    }
    template<class Kind>
    void setDefault(const ObservableList<Kind> &presets, const QString &name);

    bool m_hasFoundDevices = false;
    QMetaObject::Connection m_activeVideoPreset;
    media::Camera m_camera;
    media::Microphone m_microphone;
};

} // namespace palvant
