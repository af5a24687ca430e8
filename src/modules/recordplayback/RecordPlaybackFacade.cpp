#include "modules/recordplayback/RecordPlaybackFacade.h"

#include "core/PlayerType.h"
#include "modules/recordplayback/RecordFileReader.h"
#include "modules/recordplayback/RecordPlaybackModule.h"

namespace palvant {

using recordplayback::RecordedStreams;
using recordplayback::RecordPlaybackController;

template<class Result, class... Parameters, class... Values>
static Result ask(Result (RecordPlaybackController::*function)(Parameters...), Values... values) {
    if (PlayerType::isDesktopReplay())
        return (recordplayback::RecordPlaybackModule::getInstance().controller()->*function)(values...);
    return Result();
}

static RecordedStreams *streams() {
    return PlayerType::isDesktopReplay()
               ? &recordplayback::RecordPlaybackModule::getInstance().controller()->streams
               : nullptr;
}

void PVAPI::playRecordPlayback() {
    ask(&RecordPlaybackController::playRecordPlayback);
}

void PVAPI::pauseRecordPlayback() {
    ask(&RecordPlaybackController::pauseRecordPlayback);
}

void PVAPI::fastRecordPlayback() {
    ask(&RecordPlaybackController::fastRecordPlayback);
}

void PVAPI::playSinceTime(double time) {
    ask(&RecordPlaybackController::playSinceTime, time);
}

bool PVAPI::recordGetOfflinePlaying() {
    return PlayerType::isDesktopReplay() &&
           recordplayback::RecordPlaybackModule::getInstance().model()->isPlaying;
}

bool PVAPI::recordGetOfflineSeeking() {
    return PlayerType::isDesktopReplay() &&
           recordplayback::RecordPlaybackModule::getInstance().controller()->isSought();
}

double PVAPI::recordGetOfflineTime() {
    return PlayerType::isDesktopReplay()
               ? recordplayback::RecordPlaybackModule::getInstance().controller()->now()
               : 0;
}

void PVAPI::allViewCreated() {
    ask(&RecordPlaybackController::allViewCreated);
}

// The name of the recorded room contains the address. Up to the first "]", the name is Base64 for
// "room]address]...".
QString PVAPI::getPortalAddressForOfflineRecord() {
    const QString scope = recordplayback::RecordFileReader::getInstance().recordInfo()->scopeName;
    const QByteArray names = QByteArray::fromBase64(scope.section(']', 0, 0).toLatin1());
    return QString::fromUtf8(names).section(']', 1, 1);
}

void PVAPI::setFilesDerictory(const QString &path) {
    if (RecordedStreams *const all = streams())
        all->folder = path;
}

QString PVAPI::getFilePathFromFilesDirectory(const QString &fileName) {
    const RecordedStreams *const all = streams();
    return all ? all->pathOf(fileName) : QString();
}

void PVAPI::createRecordStream(const QString &name, const QString &fileName, double startTime) {
    if (RecordedStreams *const all = streams())
        all->create(name, fileName, startTime);
}

void PVAPI::playRecordStream(const QString &name, double startTime, double recordTime) {
    if (RecordedStreams *const all = streams())
        all->play(name, startTime, recordTime);
}

void PVAPI::pauseRecordStream(const QString &name, double recordTime) {
    if (RecordedStreams *const all = streams())
        all->pause(name, recordTime);
}

void PVAPI::seekRecordStream(const QString &name, double startTime, double recordTime) {
    if (RecordedStreams *const all = streams())
        all->seek(name, startTime, recordTime);
}

void PVAPI::closeRecordStream(const QString &name) {
    if (RecordedStreams *const all = streams())
        all->close(name);
}

} // namespace palvant
