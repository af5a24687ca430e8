#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/conference/OwnBroadcast.h"
#include "modules/conference/WizardChannel.h"

#include <QPointer>

namespace palvant {
class AlertEX;
class UserBroadcastingSettings;
} // namespace palvant

namespace palvant::conference {

class ConferenceController final : public Controller<ConferenceModel> {
    Q_OBJECT

public:
    explicit ConferenceController(std::shared_ptr<ConferenceModel> model);

    void getData() override;
    void leaveRoom() override;

    OwnBroadcast broadcast{*this, *model()};
    const WizardChannel wizardChannel{broadcast, *model()};

    // The places in which participants broadcast. These only send to the server; the model changes when the
    // server answers.
    void addTranslationWindow(const QString &userId) { remoteCall("addTranslationWindow", {userId}); }
    void closeTranslationWindow(const TranslationVO &window);
    void updateTranslationWindow(const TranslationVO &window);
    void moveUpOT(const QString &streamId); // moves the place up, or back down if it is up
    void setModeration(const QString &moderation, const ExtendedResponder &responder) {
        remoteCall("setModeration", {moderation}, responder.result, responder.status);
    }

    // Sets a parameter of this participant. `then` runs after any answer, and also if there is none.
    void setUserParameter(const QString &name, const QString &value, const std::function<void()> &then = {});
    // Tells the room what the participant broadcasts.
    void changeTranslationStatus(bool audio, bool video);

    // For hosts: the state of other participants' devices, and their start and stop.
    void getMicStatus(const QString &userId, const ExtendedResponder &responder);
    void getCamStatus(const QString &userId, const ExtendedResponder &responder);
    void startUserMic(const QString &userId, bool on);
    void startUserCam(const QString &userId, bool on);
    // For hosts: asks to see the participant's device settings. If the participant agrees,
    // userSettingsOpened() is emitted.
    void askForUserBroadcastSettings(const QString &userId) {
        remoteCall("askForUserBroadcastSettings", {userId});
    }
    void setUserSettings(const QString &userId, const UserBroadcastingSettings &settings);

signals:
    void userSettingsOpened(const QString &userId,
                            const std::shared_ptr<palvant::UserBroadcastingSettings> &settings);

private:
    using Own = OwnBroadcast;

    void getTranslationWindows();
    void getTranslationSettings();
    void setParam(const QString &name, const QString &value);

    // The server calls these functions.
    void closeStreamById(int streamId);
    void removeExcessWindows(const QVariantList &windows);
    void addTranslationWindows(const QVariantList &windows);
    void removeTranslationWindows(const QVariantList &windows);
    void updateTranslationWindows(const QVariantList &windows);
    void changeSettingsParameter(const QString &name, const QString &value);
    void setSettings(const QVariantList &settings);
    void setPresence(bool presence) { model()->presence = presence; }
    void setDefaultVideoPreset(const QString &name);
    void setDefaultAudioPreset(const QString &name);
    void setDefaultEchoPreset(const QString &name);
    void askForBroadcastSettings(const QString &hostId);
    void userBroadcastSettings(const QString &userId, const QVariantList &settings);
    void rejectBroadcastSettings(const QString &userId);
    void rejectBroadcastSettingsOnMobile(const QString &userId);
    void setUserBroadcastingSettings(const QVariantList &settings);

    // The server can't start a device by itself: the participant is asked first.
    void turnOnTranslation();
    void turnOffTranslation();
    void turnOnCamera() { turnOn(Own::Camera); }
    void turnOffCamera() { turnOff(Own::Camera); }
    void turnOnMicrophone() { turnOn(Own::Microphone); }
    void turnOffMicrophone() { turnOff(Own::Microphone); }

    void forceMicrophoneStart(const QString &hostId) { forceStart(Own::Microphone, hostId); }
    void forceCameraStart(const QString &hostId) { forceStart(Own::Camera, hostId); }
    void removeForceMicrophoneAlert() { closeQuestion(Own::Microphone); }
    void removeForceCameraAlert() { closeQuestion(Own::Camera); }
    void forceMicrophoneStop(const QString &hostId) { stop(Own::Microphone, hostId); }
    void forceCameraStop(const QString &hostId) { stop(Own::Camera, hostId); }
    void userRejectedMicrophone(const QString &userId, bool hasDevice, std::optional<bool> byTimeout) {
        rejected(Own::Microphone, userId, hasDevice, byTimeout.value_or(false));
    }
    void userRejectedCamera(const QString &userId, bool hasDevice, std::optional<bool> byTimeout) {
        rejected(Own::Camera, userId, hasDevice, byTimeout.value_or(false));
    }

    void turnOn(Own::Device device);
    void turnOff(Own::Device device);
    void forceStart(Own::Device device, const QString &hostId);
    // `refused` runs if the participant or the operating system refuses.
    void askForStart(Own::Device device, const QString &hostId, const std::function<void()> &refused);
    void start(Own::Device device, const std::function<void()> &refused);
    void closeQuestion(Own::Device device);
    void stop(Own::Device device, const QString &hostId);
    void rightLost(Own::Device device);
    void tellLosses();
    void rejected(Own::Device device, const QString &userId, bool hasDevice, bool byTimeout);

    // The devices that were on when the participant lost the right to them. The participant is told a moment
    // later, of both at once, and not if a host's own "turn off" has come by then.
    std::array<bool, 2> m_losses{};
    Timer m_lossPause{500};
    // The participant has agreed, in this room, that a host changes the settings of their devices. These stay
    // for all later meetings.
    bool m_letsHostsSetDevices = false;
    std::array<QPointer<AlertEX>, 2> m_questions; // by device: the open question whether a host may start it
    // The refusals of the participants whom this participant has asked as a host.
    QStringList m_refusals;
    bool m_hasNewRefusals = false; // there are refusals that the box doesn't show yet
    QPointer<AlertEX> m_refusalsBox;
};

} // namespace palvant::conference
