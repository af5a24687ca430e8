#include "modules/conference/ConferenceFacade.h"

#include "core/PlayerType.h"
#include "core/translationsettings/MediaSettingsChecker.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "modules/conference/ConferenceModule.h"

namespace palvant {

using namespace conference;

namespace {

using Own = OwnBroadcast;

ConferenceController &controller() {
    return *ConferenceModule::getInstance().controller();
}

ConferenceModel &model() {
    return *ConferenceModule::getInstance().model();
}

void start(Own::Wish camera, Own::Wish microphone, bool forced) {
    if (forced || PlayerType::isMobile())
        controller().broadcast.change(camera, microphone);
    else
        MediaSettingsChecker::checkStatus(controller().broadcast.changeOnceAllowed(camera, microphone));
}

} // namespace

void PVAPI::startOwnVideoStream(bool forced) {
    start(Own::On, Own::Keep, forced);
}

void PVAPI::startOwnAudioStream(bool forced) {
    start(Own::Keep, Own::On, forced);
}

void PVAPI::startBothStreams(bool forced) {
    start(Own::On, Own::On, forced);
}

void PVAPI::stopOwnVideoStream() {
    controller().broadcast.change(Own::Camera, Own::Off);
}

void PVAPI::stopOwnAudioStream() {
    controller().broadcast.change(Own::Microphone, Own::Off);
}

void PVAPI::stopBothStreams() {
    controller().broadcast.change(Own::Off, Own::Off);
}

void PVAPI::resetOwnStream() {
    controller().broadcast.change(Own::Keep, Own::Keep);
}

void PVAPI::changeH264() {
    TranslationSettingsManager::instance().changeH264();
}

bool PVAPI::conferenceGetVideoTranslationStatus() {
    return model().translatingVideo;
}

bool PVAPI::conferenceGetAudioTranslationStatus() {
    return model().translatingAudio;
}

void PVAPI::addTranslationWindow(const QString &userId) {
    controller().addTranslationWindow(userId);
}

void PVAPI::closeTranslationWindow(const TranslationVO &window) {
    controller().closeTranslationWindow(window);
}

void PVAPI::updateTranslationWindow(const TranslationVO &window) {
    controller().updateTranslationWindow(window);
}

void PVAPI::conferenceMoveUpOT(const QString &streamId) {
    controller().moveUpOT(streamId);
}

QStringList PVAPI::conferenceGetAllCurrentStreams() {
    return model().getAllCurrentStreams();
}

void PVAPI::conferenceAddWindows(const std::vector<TranslationPointer> &windows) {
    model().addWindows(windows);
}

void PVAPI::conferenceRemoveWindows(const std::vector<TranslationPointer> &windows) {
    model().removeWindows(windows);
}

void PVAPI::setConferenceModeration(const QString &moderation, const ExtendedResponder &responder) {
    controller().setModeration(moderation, responder);
}

QString PVAPI::getConferenceModeration() {
    return model().getModeration();
}

void PVAPI::conferenceSetUserParameter(const QString &name, const QString &value) {
    controller().setUserParameter(name, value, [] {});
}

void PVAPI::usersListGetMicStatus(const QString &userId, const ExtendedResponder &responder) {
    controller().hostControl.getStatus(Own::Microphone, userId, responder);
}

void PVAPI::usersListGetCamStatus(const QString &userId, const ExtendedResponder &responder) {
    controller().hostControl.getStatus(Own::Camera, userId, responder);
}

void PVAPI::conferenceStartUserMic(const QString &userId, bool on) {
    controller().hostControl.switchDevice(Own::Microphone, userId, on);
}

void PVAPI::conferenceStartUserCam(const QString &userId, bool on) {
    controller().hostControl.switchDevice(Own::Camera, userId, on);
}

void PVAPI::conferenceChangeUserSettings(const QString &userId) {
    controller().hostControl.askForUserSettings(userId);
}

void PVAPI::conferenceSetUserSettings(const QString &userId, const UserBroadcastingSettings &settings) {
    controller().hostControl.setUserSettings(userId, settings);
}

void PVAPI::showBroadcastingInfo() {
    model().showInfo = true;
}

void PVAPI::hideBroadcastingInfo() {
    model().showInfo = false;
}

void PVAPI::conferenceHideShowBroadcastingInfo() {
    model().showInfo = !model().showInfo;
}

ConferenceModel &PVAPI::conferenceGetConferenceModel() {
    return model();
}

ConferenceSettings &ModelsFacade::getConferenceSettings() {
    return model().settings;
}

} // namespace palvant
