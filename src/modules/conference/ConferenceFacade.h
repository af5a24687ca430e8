#pragma once

#include "core/connection/ExtendedResponder.h"

#include <memory>
#include <vector>

namespace palvant {

class UserBroadcastingSettings;

namespace conference {
class ConferenceModel;
class ConferenceSettings;
class TranslationVO;
} // namespace conference

namespace PVAPI {

// The participant's own camera and microphone. Each function changes only the devices that it names. The
// desktop client first checks whether it may use the devices, unless `forced` is true.
void startOwnVideoStream(bool forced = false);
void startOwnAudioStream(bool forced = false);
void startBothStreams(bool forced = false);
void stopOwnVideoStream();
void stopOwnAudioStream();
void stopBothStreams();
void resetOwnStream(); // publishes again, with the present devices and settings
void changeH264();
bool conferenceGetVideoTranslationStatus();
bool conferenceGetAudioTranslationStatus();

// The places in which participants broadcast. The first four only send to the server; the model changes when
// the server answers.
void addTranslationWindow(const QString &userId = "");
void closeTranslationWindow(const conference::TranslationVO &window);
void updateTranslationWindow(const conference::TranslationVO &window); // pass a changed clone()
void conferenceMoveUpOT(const QString &streamId);
QStringList conferenceGetAllCurrentStreams();
void conferenceAddWindows(const std::vector<std::shared_ptr<conference::TranslationVO>> &windows);
void conferenceRemoveWindows(const std::vector<std::shared_ptr<conference::TranslationVO>> &windows);

void setConferenceModeration(const QString &moderation, const ExtendedResponder &responder = {});
QString getConferenceModeration();
void conferenceSetUserParameter(const QString &name, const QString &value);

// For hosts: the devices of other participants.
void usersListGetMicStatus(const QString &userId, const ExtendedResponder &responder);
void usersListGetCamStatus(const QString &userId, const ExtendedResponder &responder);
void conferenceStartUserMic(const QString &userId, bool on);
void conferenceStartUserCam(const QString &userId, bool on);
void conferenceChangeUserSettings(const QString &userId); // asks the participant first
void conferenceSetUserSettings(const QString &userId, const UserBroadcastingSettings &settings);

// Technical figures of all streams, shown over their pictures.
void showBroadcastingInfo();
void hideBroadcastingInfo();
void conferenceHideShowBroadcastingInfo();

conference::ConferenceModel &conferenceGetConferenceModel();

} // namespace PVAPI

namespace ModelsFacade {

conference::ConferenceSettings &getConferenceSettings();

} // namespace ModelsFacade

} // namespace palvant
