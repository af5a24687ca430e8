#pragma once

#include "core/connection/ExtendedResponder.h"
#include "modules/conference/OwnBroadcast.h"

#include <QPointer>

namespace palvant {
class AlertEX;
class UserBroadcastingSettings;
} // namespace palvant

namespace palvant::conference {

// Lets hosts start, stop and set the devices of other participants. A participant is asked before a device
// starts, and before a host sees its settings.
class HostControl final : public QObject {
    Q_OBJECT

    using Own = OwnBroadcast;

public:
    HostControl(ConferenceController &controller, ConferenceModel &model);

    // What this participant does as a host. If the other one agrees to show the settings,
    // userSettingsOpened() is emitted.
    void getStatus(Own::Device device, const QString &userId, const ExtendedResponder &responder);
    void switchDevice(Own::Device device, const QString &userId, bool on);
    void askForUserSettings(const QString &userId);
    void setUserSettings(const QString &userId, const UserBroadcastingSettings &settings);

    void leaveRoom();

signals:
    void userSettingsOpened(const QString &userId,
                            const std::shared_ptr<palvant::UserBroadcastingSettings> &settings);

private:
    // The server calls these functions when a host wants something of this participant.
    void askForBroadcastSettings(const QString &hostId);
    void setUserBroadcastingSettings(const QVariantList &settings);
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
    void forceMicrophoneStop(const QString &hostId) { forceStop(Own::Microphone, hostId); }
    void forceCameraStop(const QString &hostId) { forceStop(Own::Camera, hostId); }

    // And these when another participant has answered this one, who is a host.
    void userBroadcastSettings(const QString &userId, const QVariantList &settings);
    void rejectBroadcastSettings(const QString &userId);
    void rejectBroadcastSettingsOnMobile(const QString &userId);
    void userRejectedMicrophone(const QString &userId, bool hasDevice, std::optional<bool> byTimeout) {
        rejected(Own::Microphone, userId, hasDevice, byTimeout.value_or(false));
    }
    void userRejectedCamera(const QString &userId, bool hasDevice, std::optional<bool> byTimeout) {
        rejected(Own::Camera, userId, hasDevice, byTimeout.value_or(false));
    }

    void turnOn(Own::Device device);
    void turnOff(Own::Device device);
    void forceStart(Own::Device device, const QString &hostId);
    void forceStop(Own::Device device, const QString &hostId);
    // `refused` runs if the participant or the operating system refuses.
    void askForStart(Own::Device device, const QString &hostId, const std::function<void()> &refused);
    void start(Own::Device device, const std::function<void()> &refused);
    void closeQuestion(Own::Device device);
    void rightLost(Own::Device device);
    void tellLosses();
    void rejected(Own::Device device, const QString &userId, bool hasDevice, bool byTimeout);

    ConferenceController &m_controller;
    OwnBroadcast &m_broadcast;
    ConferenceModel &m_model;
    std::array<QPointer<AlertEX>, 2> m_questions; // by device: the open question whether a host may start it
    // The devices that were on when the participant lost the right to them. The participant is told a moment
    // later, of both at once, and not if a host's own "turn off" has come by then.
    std::array<bool, 2> m_losses{};
    Timer m_lossPause{500};
    // The participant has agreed, in this room, that a host changes the settings of their devices. These stay
    // for all later meetings.
    bool m_letsHostsSetDevices = false;
    // The refusals of the participants whom this participant has asked as a host.
    QStringList m_refusals;
    bool m_hasNewRefusals = false; // there are refusals that the box doesn't show yet
    QPointer<AlertEX> m_refusalsBox;
};

} // namespace palvant::conference
