#include "modules/recordplayback/RecordPlaybackController.h"

#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/connection/NetConnectionManager.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesConfig.h"
#include "core/modules/ModulesNames.h"
#include "core/session/SoundManager.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/store/Storage.h"
#include "modules/record/RecordModule.h"
#include "modules/record/RecorderEvent.h"
#include "modules/recordplayback/RecordFileReader.h"
#include "modules/share/ShareFacade.h"

namespace palvant::recordplayback {

using record::RecorderEvent;

// In milliseconds.
static constexpr double kStep = 40;        // how often the next calls are looked at
static constexpr double kTimeDelta = 200;  // how often the shown time changes
static constexpr double kBeforeSeek = 100; // the participant can still choose another time meanwhile
static constexpr double kBeforeEnd = 1000; // where fastRecordPlayback() goes

RecordPlaybackController::RecordPlaybackController()
    : Controller(ModulesNames::RECORD_PLAYBACK,
                 "org.zelvora.palvant.modules.recordplayback.RecordPlaybackController",
                 std::make_shared<RecordPlaybackModel>()),
      m_progressTimer(kStep), m_beforeSeek(kBeforeSeek) {
    connect(&m_progressTimer, &Timer::ticked, this, &RecordPlaybackController::tick);
    connect(&m_beforeSeek, &Timer::ticked, this, &RecordPlaybackController::playFrom);
    StaticDispatcher::instance().subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this,
                                           &RecordPlaybackController::modulesLoaded);
}

// --- The room begins and ends

void RecordPlaybackController::getData() {
    m_queue.clear();
    m_fromStart = true;
    m_timeOffset = 0;
    streams.clear();
    if (!m_isReloading && PlayerType::isDesktopReplay()) {
        const record::RecordInfoPointer info = RecordFileReader::getInstance().recordInfo();
        record::RecordModule::getInstance().model()->recordInfo = info;
        model()->totalTime = info->getDuration();
        if (streams.folder.isEmpty())
            streams.folder = Storage::path(RecordFileReader::TEMP_DIRECTORY);
        silence(true);
    }
    model()->initializeComplete(true);
}

void RecordPlaybackController::leaveRoom() {
    Controller::leaveRoom();
    if (ModulesConfig::isRewinding())
        return;
    m_isReloading = false;
    m_progressTimer.stop();
    m_beforeSeek.stop();
    m_rewindTo = {};
    m_fastRecordTest = false;
    m_playsAfterwards = false;
    m_queue.clear();
    m_timeOffset = 0;
    streams.clear();
    streams.setPlaying(false);
    streams.setSought(false);
    model()->isPlaying = false;
    model()->controlEnabled = false;
    model()->currentRecordTime = 0;
    model()->totalTime = 0;
    silence(false);
}

void RecordPlaybackController::allViewCreated() {
    if (model()->controlEnabled)
        return;
    model()->controlEnabled = true;
    if (PlayerType::isServerRecord())
        playRecordPlayback();
}

// The program is silent while the replay is paused.
void RecordPlaybackController::silence(bool isSilent) {
    if (std::exchange(m_isSilent, isSilent) == isSilent)
        return;
    if (isSilent)
        SoundManager::instance().muteAll();
    else
        SoundManager::instance().unmuteAll();
}

// --- The time in the recording

double RecordPlaybackController::now() const {
    const double time = model()->isPlaying ? m_timeOffset + Clock::now() - m_startTime : m_timeOffset;
    return std::min<double>(time, model()->totalTime);
}

void RecordPlaybackController::playRecordPlayback() {
    m_playsAfterwards = true;
    if (model()->isPlaying || m_rewindTo)
        return;
    log.info("Play record playback");
    setPlaying(true);
    tick();
}

void RecordPlaybackController::pauseRecordPlayback() {
    m_playsAfterwards = false;
    log.info("Pause record playback");
    setPlaying(false);
    RecorderEvent(RecorderEvent::RECORD_ENDED).dispatch();
}

void RecordPlaybackController::setPlaying(bool plays) {
    m_timeOffset = now();
    m_startTime = Clock::now();
    model()->isPlaying = plays;
    model()->currentRecordTime = m_rewindTo.value_or(m_timeOffset);
    silence(!plays);
    streams.setPlaying(plays);
    if (plays) {
        m_progressTimer.start();
        PVAPI::playAllExternalVideo();
    } else {
        m_progressTimer.stop();
        PVAPI::pauseAllExternalVideo();
    }
}

void RecordPlaybackController::tick() {
    const double time = now();
    deliver([time](const RecordEvent &event) { return event.eventTime <= time; });
    if (!model()->isPlaying)
        return;
    if (time >= model()->totalTime)
        pauseRecordPlayback();
    else if (time - model()->currentRecordTime >= kTimeDelta)
        model()->currentRecordTime = time;
}

// A call may end the replay, which clears the queue. So each round looks at the queue again.
void RecordPlaybackController::deliver(const std::function<bool(const RecordEvent &)> &isDue) {
    while (true) {
        if (m_queue.isEmpty())
            m_queue = RecordFileReader::getInstance().readRecordEvents(0, std::exchange(m_fromStart, false));
        if (m_queue.isEmpty() || !isDue(m_queue.first()))
            return;
        const RecordEvent event = m_queue.takeFirst();
        NetConnectionManager::getInstance().clientCall(event.params.value(0).toString(),
                                                       event.params.value(1).toString(),
                                                       event.params.mid(2) + QVariantList{event.eventTime});
    }
}

// --- Going to another time

void RecordPlaybackController::playSinceTime(double time) {
    log.info("Play since time: {0}", time);
    m_rewindTo = std::clamp<double>(time, 0, model()->totalTime);
    m_fastRecordTest = false;
    if (model()->isPlaying) {
        pauseRecordPlayback();
        m_playsAfterwards = true;
    }
    streams.setSought(true);
    model()->currentRecordTime = *m_rewindTo;
    if (m_isReloading)
        return;
    if (*m_rewindTo >= m_timeOffset)
        return m_beforeSeek.start();
    m_isReloading = true;
    PVAPI::rewindModules();
}

void RecordPlaybackController::fastRecordPlayback() {
    log.info("Fast record playback");
    playSinceTime(model()->totalTime - kBeforeEnd);
    m_fastRecordTest = true;
}

void RecordPlaybackController::modulesLoaded(const SystemEvent &) {
    if (std::exchange(m_isReloading, false))
        m_beforeSeek.start();
}

void RecordPlaybackController::playFrom() {
    m_beforeSeek.stop();
    const double time = *m_rewindTo;
    deliver([time](const RecordEvent &event) { return event.eventTime < time; });
    if (!m_rewindTo) // a call has ended the replay
        return;
    m_rewindTo = {};
    m_timeOffset = time;
    streams.setSought(false);
    PVAPI::playAllExternalVideo(true);
    if (std::exchange(m_fastRecordTest, false))
        pauseRecordPlayback();
    else if (m_playsAfterwards)
        playRecordPlayback();
}

} // namespace palvant::recordplayback
