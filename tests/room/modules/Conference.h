/*
 * Declares the places, presets and device settings that the conference module exchanges with
 * clients, and the module itself. BroadcastSettings offers lists of presets to choose from, while
 * DeviceSettings holds one preset of each kind for one participant. Each struct names its members
 * in fields(), in the order of declaration, as references into the object. A new member must be
 * added there too, or code that goes through fields() will miss it.
 */
#pragma once

#include "room/Module.h"

namespace palvant::room {

// A place for a participant who broadcasts. If the place is free, there is no user id.
struct Slot {
    // Identifies the slot for as long as it exists. The user id may change when a free slot is
    // taken, so close() and assign() look for this one.
    QString streamId;
    QString userId;
    auto fields() { return std::tie(streamId, userId); }
};

// The member defaults describe a medium preset, and Conference.cpp relies on them by naming only
// what differs. Changing a default therefore changes "normal" and "manual" as well. Designated
// initializers must follow the order of declaration, so reordering members breaks those too.
struct VideoPreset {
    QString name, caption;
    bool isDefault = false, isManual = false;
    int bitRate = 500, frameRate = 15;
    QString ratio = "4:3";
    int width = 320, height = 240, keyFrame = 30, minQuality = 60;
    bool useH264 = true, isEnabled = true;
    auto fields() {
        return std::tie(name, caption, isDefault, isManual, bitRate, frameRate, ratio, width, height,
                        keyFrame, minQuality, useH264, isEnabled);
    }
};

struct AudioPreset {
    QString name, caption;
    bool isDefault = false, isManual = false;
    auto fields() { return std::tie(name, caption, isDefault, isManual); }
};

// Unlike the other defaults, the mode is empty and has to be given by whoever makes a preset.
struct EchoPreset {
    QString name, caption;
    bool isDefault = false, isManual = false;
    QString mode, echoPath = "128";
    bool nonLinearProcessing = false, autoGain = false;
    auto fields() {
        return std::tie(name, caption, isDefault, isManual, mode, echoPath, nonLinearProcessing, autoGain);
    }
};

struct BroadcastSettings {
    std::vector<VideoPreset> video;
    std::vector<AudioPreset> audio;
    std::vector<EchoPreset> echo;
    bool useEcho = true;
    int limit = 0; // how many may broadcast at once; if negative, everybody may
    auto fields() { return std::tie(video, audio, echo, useEcho, limit); }
};

// The devices of one participant, and their settings.
struct DeviceSettings {
    std::vector<QString> cameras, microphones;
    int camera = 0, microphone = 0;
    bool manualVideo = false, manualAudio = false;
    int gain = 85, quality = 0;
    VideoPreset video;
    AudioPreset audio;
    EchoPreset echo;
    bool useEcho = true;
    auto fields() {
        return std::tie(cameras, microphones, camera, microphone, manualVideo, manualAudio, gain, quality,
                        video, audio, echo, useEcho);
    }
};

class Conference : public Module {
public:
    explicit Conference(Room &room);

    // Read each time a client asks for the settings, so a new value reaches clients with their
    // next request. It follows the rule of BroadcastSettings::limit: a negative number means no
    // limit.
    int broadcastersLimit = 6;

    // Refers to the live list, not to a copy. Opening or closing a slot may invalidate iterators
    // and references to its elements.
    const std::vector<Slot> &slotList() const { return m_slots; }
    // Tells everybody whether this participant broadcasts sound and video, and gives the participant a place.
    void broadcast(const QString &userId, bool audio, bool video);
    // A host starts or stops a device of a participant. The command is "forceMicrophoneStart",
    // "forceCameraStop" and so on.
    void force(const QString &hostId, const QString &userId, const QString &command);

private:
    std::vector<Slot> getTranslationWindows(Client &client);
    QVariantList getConferenceSettings(Client &client);
    BroadcastSettings getTranslationSettings(Client &client);
    void addTranslationWindow(Client &client, const QString &userId);
    void closeTranslationWindow(Client &client, const Slot &slot);
    void updateTranslationWindow(Client &client, const Slot &slot);
    void setModeration(Client &client, const QString &moderation);
    bool setUserParameter(Client &client, const QString &name, const QString &value);
    void changeTranslationStatus(Client &client, bool audio, bool video);

    QString getUserMicrophoneStatus(Client &client, const QString &userId);
    QString getUserCameraStatus(Client &client, const QString &userId);
    void startUserMicrophone(Client &client, const QString &userId);
    void stopUserMicrophone(Client &client, const QString &userId);
    void startUserCamera(Client &client, const QString &userId);
    void stopUserCamera(Client &client, const QString &userId);
    void rejectMicrophone(Client &client, bool hasDevice);
    void rejectCamera(Client &client, bool hasDevice);

    void askForUserBroadcastSettings(Client &client, const QString &userId);
    void giveBroadcastSettings(Client &client, const QString &hostId, const DeviceSettings &settings);
    void rejectBroadcastSettings(Client &client, const QString &hostId);
    void rejectBroadcastSettingsOnMobile(Client &client, const QString &hostId);
    void setUserSettings(Client &client, const QString &userId, const DeviceSettings &settings);

    void open(const QString &userId);
    void close(const Slot &slot);
    void assign(const Slot &slot);

    // In order of opening. A slot may have an empty user id, and then broadcast() gives it to the
    // next participant who needs one.
    std::vector<Slot> m_slots;
    QString m_moderation = "postModeration";
    // The number of the newest slot. It is raised before use, so the first slot gets "1".
    int m_lastId = 0;
    QHash<QString, QString> m_hosts; // by participant: the host who has asked for something last
};

} // namespace palvant::room
