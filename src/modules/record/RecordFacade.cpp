#include "modules/record/RecordFacade.h"

#include "core/PlayerType.h"
#include "modules/record/RecordModule.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"

namespace palvant {

static record::RecordController &controller() {
    return *record::RecordModule::getInstance().controller();
}

void PVAPI::recordStartStopRecord(bool start) {
    controller().startStopRecord(start);
}

void PVAPI::recordSetRecordParam(const QString &name, const QString &value) {
    controller().setRecordParam(name, value);
}

void PVAPI::recordPlay() {
    controller().startReplay();
}

void PVAPI::recordPause() {
    controller().pauseReplay();
}

void PVAPI::recordRewind(double position) {
    controller().rewindReplay(position);
}

bool PVAPI::recordGetSeeking() {
    return PlayerType::isDesktopReplay() ? recordGetOfflineSeeking() : controller().model()->seeking();
}

bool PVAPI::recordGetOnlinePlaying() {
    return controller().model()->isPlaying;
}

void PVAPI::recordConfirmStreamPrepared(const QString &streamName) {
    controller().confirmStreamPrepared(streamName);
}

void PVAPI::recorderExternalRecorderReady() {
    controller().externalRecorderReady();
}

double PVAPI::recordGetTime() {
    return PlayerType::isDesktopReplay() ? recordGetOfflineTime() : controller().model()->currentTime();
}

bool PVAPI::roomGoesOn() {
    return PlayerType::isOnline() || recordGetOnlinePlaying() || recordGetOfflinePlaying();
}

} // namespace palvant
