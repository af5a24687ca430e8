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

// The participant's own camera and microphone. What is not named stays as it is. The web client first sees to
// it that it may use them, unless it is forced.
void startOwnVideoStream(bool forced = false);
void startOwnAudioStream(bool forced = false);
void startBothStreams(bool forced = false);
void stopOwnVideoStream();
void stopOwnAudioStream();
void stopBothStreams();
void resetOwnStream(); // with other devices or settings
void changeH264();
bool conferenceGetVideoTranslationStatus();
bool conferenceGetAudioTranslationStatus();

// Where others broadcast. The server decides, and what is held follows it.
void addTranslationWindow(const QString &userId = "");
void closeTranslationWindow(const conference::TranslationVO &window);
void updateTranslationWindow(const conference::TranslationVO &window); // a changed clone
void conferenceMoveUpOT(const QString &streamId);
QStringList conferenceGetAllCurrentStreams();
void conferenceAddWindows(const std::vector<std::shared_ptr<conference::TranslationVO>> &windows);
void conferenceRemoveWindows(const std::vector<std::shared_ptr<conference::TranslationVO>> &windows);

void setConferenceModeration(const QString &moderation, const ExtendedResponder &responder = {});
QString getConferenceModeration();
void conferenceSetUserParameter(const QString &name, const QString &value);

// For hosts: the devices of others.
void usersListGetMicStatus(const QString &userId, const ExtendedResponder &responder);
void usersListGetCamStatus(const QString &userId, const ExtendedResponder &responder);
void conferenceStartUserMic(const QString &userId, bool on);
void conferenceStartUserCam(const QString &userId, bool on);
void conferenceChangeUserSettings(const QString &userId); // asks for them first
void conferenceSetUserSettings(const QString &userId, const UserBroadcastingSettings &settings);

// Figures of all streams, over their pictures.
void showBroadcastingInfo();
void hideBroadcastingInfo();
void conferenceHideShowBroadcastingInfo();

conference::ConferenceModel &conferenceGetConferenceModel();

} // namespace PVAPI

namespace ModelsFacade {

conference::ConferenceSettings &getConferenceSettings();

} // namespace ModelsFacade

} // namespace palvant
