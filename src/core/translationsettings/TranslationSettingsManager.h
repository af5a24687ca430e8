#pragma once

#include "core/translationsettings/TranslationSettings.h"
#include "core/translationsettings/UserBroadcastingSettings.h"
#include "lib/records/ObservableList.h"
#include "platform/device/Device.h"
#include "platform/media/Camera.h"
#include "platform/media/Microphone.h"

#include <optional>

namespace palvant {

// Knows the participant's camera and microphone: whether the program may use them, which ones are chosen, and
// their settings. It doesn't publish anything.
class TranslationSettingsManager final : public Record {
    Q_OBJECT

public:
    using VideoPointer = std::shared_ptr<VideoPreset>;
    using AudioPointer = std::shared_ptr<AudioPreset>;
    using EchoPointer = std::shared_ptr<EchoPreset>;

    // What the system answers when the program asks for a device. Unknown: there is no such device, or asking
    // failed.
    static inline const QString GRANTED = "granted";
    static inline const QString DENIED = "denied";
    static inline const QString UNKNOWN = "unknown";

    static inline const QString FRONT = "front";
    static inline const QString BACK = "back";

    static TranslationSettingsManager &instance();
    // Reads the stored settings.
    TranslationSettingsManager();

    static bool isCameraPermissionGranted();
    static bool isMicrophonePermissionGranted();
    // The function gets the answer once: now if access is granted already, otherwise when the participant has
    // answered.
    using Answered = std::function<void(const QString &answer)>;
    static void requestCamera(Answered answered);
    static void requestMicrophone(Answered answered);
    // Returns true if there is no microphone, or no camera. The caller then tells the participant.
    static bool showAlert(bool isMicrophone);

    // The first camera on this side, if there is one.
    static std::optional<DeviceCamera> getCameraByLocation(const QString &position);
    // The camera of this name. If there is none, the last camera in the list.
    static std::optional<DeviceCamera> getCameraByName(const QString &name);
    // The text by which the chosen camera is stored: "front", "back", or its name if it is on neither side.
    static QString getCameraPosition(const DeviceCamera &camera);

    // A null pointer if there is no such device. The object keeps its settings while it isn't used.
    media::Camera *camera();
    media::Microphone *microphone();
    std::optional<DeviceCamera> chosenCamera() const;

    // Each of these takes effect as soon as it is written. The last two are stored for the next start.
    Field<QString> mobileCamera{this, "mobileCamera", {}, Announce::EveryWrite}; // for phones
    Field<int> currentCameraIndex{this, "currentCameraIndex", -1, Announce::EveryWrite};
    Field<int> currentMicrophoneIndex{this, "currentMicrophoneIndex", -1, Announce::EveryWrite};
    Field<int> micGain;
    Field<bool> useEcho{this, "useEcho", false, Announce::EveryWrite};

    // Whether the manual presets are used. This is stored, too.
    bool manualVideoSettings() const;
    void setManualVideoSettings(bool manual);
    bool manualAudioSettings() const;
    void setManualAudioSettings(bool manual);

    // What this program can do. Known as soon as it may use the devices.
    Field<bool> isH264{this, "isH264"};
    Field<bool> isEcho{this, "isEcho"};

    // The room's presets. Each call replaces those of the call before.
    void setPresets(const TranslationSettings &settings);
    void setDefaultVideoPreset(const QString &name);
    void setDefaultAudioPreset(const QString &name);
    void setDefaultEchoPreset(const QString &name);
    void setActiveVideoPreset(const QString &name); // a preset in the list, or else the manual one

    ObservableList<VideoPreset> videoPreset;
    ObservableList<AudioPreset> audioPreset;
    ObservableList<EchoPreset> echoPreset;
    // The index of the first preset in the list that is the same choice, or -1.
    int checkForDefaultVideoPresetIndex(const Preset *preset) const { return placeOf(videoPreset, preset); }
    int checkForDefaultAudioPresetIndex(const Preset *preset) const { return placeOf(audioPreset, preset); }
    int checkForDefaultEchoPresetIndex(const Preset *preset) const { return placeOf(echoPreset, preset); }
    // The manual presets aren't in the lists. The defaults are copies as the room sent them.
    Field<VideoPointer> manualVideoPreset{this, "manualVideoPreset"};
    Field<EchoPointer> manualEchoPreset{this, "manualEchoPreset"};
    Field<VideoPointer> manualDefaultVideoPreset{this, "manualDefaultVideoPreset"};
    Field<EchoPointer> manualDefaultEchoPreset{this, "manualDefaultEchoPreset"};
    // The presets that are used. After you write one of these, call setCameraOptions() or
    // setMicrophoneOptions().
    Field<VideoPointer> activeVideoPreset{this, "activeVideoPreset"};
    Field<AudioPointer> activeAudioPreset{this, "activeAudioPreset"};
    Field<EchoPointer> activeEchoPreset{this, "activeEchoPreset"};
    Field<VideoPointer> defaultActiveVideoPreset{this, "defaultActiveVideoPreset"};
    Field<EchoPointer> defaultActiveEchoPreset{this, "defaultActiveEchoPreset"};
    Field<int> encodeQuality{this, "encodeQuality", ENCODE_QUALITY};
    static int encodeQualityAt(int place); // for the audio preset at this index in the room's list
    void setCameraOptions();
    void setMicrophoneOptions();
    void changeH264(); // applies only useH264 to the camera

    Field<int> translationsLimit{this, "translationsLimit"}; // as in TranslationSettings

    // A copy of the current settings.
    std::shared_ptr<UserBroadcastingSettings> userSettings() const;

signals:
    void cameraChanged(); // another camera was chosen

private:
    static constexpr int ENCODE_QUALITY = 7; // used until there is a preset

    void findDevices();
    void followDevices();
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
