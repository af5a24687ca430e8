#include "modules/record/RecordController.h"

#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesNames.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/record/RecordFacade.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/VideoShareArea.h"

namespace palvant::record {

static constexpr double kTick = 200; // milliseconds

RecordController::RecordController()
    : Controller(ModulesNames::RECORD, "org.zelvora.palvant.modules.record.RecordController",
                 std::make_shared<RecordModel>()),
      m_clock(kTick) {
    callback("changeSettingsParameter", &RecordController::changeSettingsParameter);
    callback("enableRecording", &RecordController::enableRecording);
    callback("startRecord", &RecordController::startRecord);
    callback("createStream", &RecordController::createStream);
    callback("playStream", &RecordController::playStream);
    callback("pauseStream", &RecordController::pauseStream);
    callback("seekStream", &RecordController::seekStream);
    callback("closeStream", &RecordController::closeStream);
    callback("setStreamOffset", &RecordController::setStreamOffset);
    callback("seekMethodsSent", &RecordController::seekMethodsSent);
    callback("finishRecordSeek", &RecordController::finishRecordSeek);

    connect(&m_clock, &Timer::ticked, this, [this] {
        const double now = Clock::now();
        model()->currentTime = model()->currentTime + now - std::exchange(m_lastTick, now);
    });
    connect(model(), &Record::fieldChanged, this, &RecordController::changed);
    StaticDispatcher::instance().subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this,
                                           &RecordController::modulesLoaded);
}

void RecordController::getData() {
    if (PlayerType::isDesktopReplay())
        return model()->initializeComplete();
    if (PlayerType::isOnlineReplay()) {
        remoteCall("getDuration", {}, [this](const QVariant &duration) {
            model()->duration = duration.toDouble();
            model()->initializeComplete();
        });
        if (!model()->recordInfo())
            requestRecords("getViewingRecordInfo", {},
                           [this](ParamsReader &in) { model()->recordInfo = in.readObject<RecordInfo>(); });
        return;
    }
    remoteCall("getSettingsParameter", {RecordModel::RECORD}, [this](const QVariant &value) {
        changeSettingsParameter(RecordModel::RECORD, value.toString());
        model()->initializeComplete();
    });
}

void RecordController::leaveRoom() {
    Controller::leaveRoom();
    m_requestedPlaying.reset();
    m_testStreams.clear();
}

void RecordController::connectionClosed(const ConnectionEvent &) {
    model()->isPlaying = false;
    model()->seeking = false;
}

// --- The recording of the room

void RecordController::startStopRecord(bool start) {
    model()->recordChangingProcess = true;
    remoteCall(
        "setSettingsParameter", {RecordModel::RECORD, start ? "true" : "false"},
        [this, start](const QVariant &) {
            model()->recordChangingProcess = false;
            model()->record = start;
        },
        [this, start](const QVariant &) {
            model()->recordChangingProcess = false;
            AlertEX::show({.message = text("alerts", start ? "recordStartError" : "recordEndError"),
                           .title = text("alerts", "titleError"),
                           .modal = false,
                           .comesByItself = true});
        });
}

void RecordController::setRecordParam(const QString &name, const QString &value) {
    remoteCall("setSettingsParameter", {name, value});
}

void RecordController::setClientStreamInfo(const QString &streamName, bool audio, bool video,
                                           const ExtendedResponder &responder) {
    remoteCall("setClientStreamInfo", {streamName, audio, video}, responder.result, responder.status);
}

void RecordController::changeSettingsParameter(const QString &name, const QString &value) {
    model()->setSettings(name, value);
}

// --- The replay of a file

void RecordController::createStream(const QString &name, const QString &fileName) {
    PVAPI::createRecordStream(name, fileName);
}

void RecordController::playStream(const QString &name, int startTime, RecordTime time) {
    PVAPI::playRecordStream(name, startTime, time.value_or(0));
}

void RecordController::pauseStream(const QString &name, RecordTime time) {
    PVAPI::pauseRecordStream(name, time.value_or(0));
}

void RecordController::seekStream(const QString &name, int startTime, RecordTime time) {
    PVAPI::seekRecordStream(name, startTime, time.value_or(0));
}

void RecordController::closeStream(const QString &name) {
    PVAPI::closeRecordStream(name);
}

// --- The server's replay

void RecordController::setPlaying(bool plays) {
    m_requestedPlaying = plays;
    const auto answered = [this, plays](const QVariant &) {
        m_requestedPlaying.reset();
        model()->setPlaying(plays);
    };
    remoteCall(plays ? "startRecord" : "pauseRecord", {}, answered,
               [this](const QVariant &) { m_requestedPlaying.reset(); });
}

void RecordController::changed(const QString &field) {
    if (field == model()->recordInfo.name() && model()->recordInfo())
        controlpanel::ControlPanelModule::getInstance().model()->title =
            model()->recordInfo()->scopeCaption();
    const bool isPlaying = field == model()->isPlaying.name();
    if (isPlaying && PlayerType::isOnlineReplay()) {
        if (model()->isPlaying)
            PVAPI::playAllExternalVideo();
        else
            PVAPI::pauseAllExternalVideo();
    }
    if (!isPlaying && field != model()->seeking.name())
        return;
    if (!model()->isPlaying || model()->seeking)
        return m_clock.stop();
    m_lastTick = Clock::now();
    m_clock.start();
}

void RecordController::rewindReplay(double position) {
    // On the way back, the new position can still be used while the modules load. On the way forward, the
    // server is asked at once.
    if (!model()->seeking || model()->fromStart)
        model()->rewindTo = position;
    if (model()->seeking)
        return;
    model()->seeking = true;
    model()->wasPlaying = m_requestedPlaying.value_or(model()->isPlaying);
    model()->fromStart = position < model()->currentTime;
    if (model()->isPlaying)
        PVAPI::pauseAllExternalVideo();
    if (!model()->fromStart) {
        if (model()->wasPlaying)
            pauseReplay();
        return seekRecord(position, false);
    }
    if (!model()->isPlaying && !model()->wasPlaying)
        return PVAPI::rewindModules();
    // The modules load again only after the server has paused. Otherwise they could still get calls that
    // belong to a later time than the new position.
    const auto paused = [this](const QVariant &) {
        if (model()->seeking)
            PVAPI::rewindModules();
    };
    remoteCall("pauseRecord", {}, paused, paused);
}

void RecordController::modulesLoaded(const SystemEvent &) {
    if (!model()->fromStart)
        return;
    seekRecord(model()->rewindTo, true);
    model()->fromStart = false;
}

void RecordController::seekRecord(double position, bool fromStart) {
    const auto sought = [this, position](const QVariant &) {
        model()->currentTime = position;
        if (!PlayerType::isOnlineReplay())
            return;
        PVAPI::seekAllExternalVideo();
        PVAPI::playAllExternalVideo(!model()->isPlaying);
    };
    remoteCall("seekRecord", {position, fromStart}, sought, [this](const QVariant &) { endSeek(); });
}

// The server waits until each of these streams has a picture here. The first item of the list isn't used.
void RecordController::seekMethodsSent(const QVariantList &streams) {
    for (const QVariant &name : streams.mid(1)) {
        auto &test =
            m_testStreams.emplace_back(std::make_unique<NetStreamExtended>(PVAPI::getNetConnection()));
        test->name = name.toString();
        connect(test.get(), &NetStreamExtended::prepared, this, &RecordController::confirmStreamPrepared);
        test->play(test->name);
        test->testVideoBytes();
    }
}

void RecordController::confirmStreamPrepared(const QString &streamName) {
    remoteCall("confirmStreamPrepared", {streamName});
}

void RecordController::finishRecordSeek() {
    if (!model()->seeking || model()->fromStart) // the server wasn't asked for this
        return;
    model()->currentTime = model()->rewindTo;
    endSeek();
}

void RecordController::endSeek() {
    model()->seeking = false;
    m_testStreams.clear();
    if (model()->wasPlaying)
        startReplay();
}

void RecordController::setStreamOffset(const QString &name, int offset) {
    if (const auto video = share::ShareModule::getInstance().model()->getVideoAreaByStream(name))
        video->offsetTime = offset;
}

} // namespace palvant::record
