#include "modules/conference/OwnBroadcast.h"

#include "core/Const.h"
#include "core/ModelsFacade.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/log/LogUtil.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceController.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/record/RecordModule.h"
#include "platform/rtmp/Connection.h"

namespace palvant::conference {

namespace {

using Manager = TranslationSettingsManager;

const Logger log = LogUtil::getLogger("org.zelvora.palvant.modules.conference.ConferenceController");

bool isConnected() {
    const rtmp::Connection *connection = ModelsFacade::getNetConnection();
    return connection && connection->isConnected();
}

media::Camera *camera() {
    return Manager::isCameraPermissionGranted() ? Manager::instance().camera() : nullptr;
}

media::Microphone *microphone() {
    return Manager::isMicrophonePermissionGranted() ? Manager::instance().microphone() : nullptr;
}

} // namespace

OwnBroadcast::OwnBroadcast(ConferenceController &controller, ConferenceModel &model)
    : m_controller(controller), m_model(model) {
    connect(&m_patience, &Timer::ticked, this, &OwnBroadcast::end);
    connect(&m_pause, &Timer::ticked, this, [this] {
        m_pause.stop();
        publish();
        run();
    });
}

// --- The queue of requests

void OwnBroadcast::change(Wish camera, Wish microphone) {
    const Request request{camera, microphone};
    for (const Device device : {Camera, Microphone}) {
        if (request[device] == Off)
            cancelStart(device);
    }
    if (m_model.initialized)
        m_queue.push_back(request);
    update();
    run();
}

std::function<void()> OwnBroadcast::changeOnceAllowed(Wish camera, Wish microphone) {
    const Request wishes{camera, microphone};
    for (const Device device : {Camera, Microphone})
        m_awaitsConsent[device] = m_awaitsConsent[device] || wishes[device] == On;
    update();
    // `asking` lives as long as any copy of the returned function. After that, the devices don't count as
    // asked for any more, whether the function has run or not.
    const auto end = [self = QPointer(this), wishes, stops = m_stops](void *) {
        for (const Device device : {Camera, Microphone}) {
            if (self && wishes[device] == On && self->m_stops[device] == stops[device])
                self->m_awaitsConsent[device] = false;
        }
        if (self)
            self->update();
    };
    const std::shared_ptr<void> asking(this, end);
    return [self = QPointer(this), wishes, stops = m_stops, asking] {
        if (!self)
            return;
        const auto left = [&](Device device) {
            return self->m_stops[device] == stops[device] ? wishes[device] : Keep;
        };
        const Request request{left(Camera), left(Microphone)};
        if (request != Request{Keep, Keep})
            self->change(request[Camera], request[Microphone]);
    };
}

void OwnBroadcast::cancelStart(Device device) {
    m_awaitsConsent[device] = false;
    ++m_stops[device];
}

void OwnBroadcast::ask(Device device, const Answered &answered) {
    m_awaitsConsent[device] = true;
    update();
    const auto request = device == Camera ? &Manager::requestCamera : &Manager::requestMicrophone;
    request([self = QPointer(this), device, answered, stops = m_stops[device]](const QString &answer) {
        if (!self || self->m_stops[device] != stops || !std::exchange(self->m_awaitsConsent[device], false))
            return;
        answered(answer);
        self->update();
    });
}

void OwnBroadcast::run() {
    while (!m_queue.empty()) {
        if (!isConnected())
            return end();
        if (m_model.changingBroadcasting)
            return;
        begin();
    }
}

void OwnBroadcast::finish() {
    m_queue.pop_front();
    update();
    m_model.changingBroadcasting = false;
}

void OwnBroadcast::end() {
    const bool isBusy = m_model.changingBroadcasting || m_model.ownNetStream();
    ++m_turn;
    m_patience.stop();
    m_pause.stop();
    m_queue.clear();
    cancelStart(Camera);
    cancelStart(Microphone);
    switchOff();
    m_model.changingBroadcasting = false;
    if (isBusy && isConnected())
        m_controller.changeTranslationStatus(false, false);
}

// --- The steps of a change

int OwnBroadcast::wait() {
    m_patience.start();
    return ++m_turn;
}

void OwnBroadcast::go(int turn, Step step) {
    if (turn != m_turn)
        return;
    ++m_turn;
    m_patience.stop();
    (this->*step)();
    run();
}

void OwnBroadcast::begin() {
    m_model.changingBroadcasting = true;
    const Request request = m_queue.front();
    log.info("Changing broadcasting. Camera: {0}. Microphone {1}.", isWanted(Camera), isWanted(Microphone));
    if (streamCanStay())
        return settle();
    const auto stays = [&](Device device) { return request[device] == Keep && isOn(device); };
    if (!stays(Camera) && !stays(Microphone))
        return replaceStream();
    const int turn = wait();
    m_controller.setUserParameter("safeSwitch", "", [this, turn] { go(turn, &OwnBroadcast::replaceStream); });
}

void OwnBroadcast::replaceStream() {
    if (streamCanStay()) // this may have changed during the wait
        return settle();
    m_wasPublishing = bool(m_model.ownNetStream());
    if (m_wasPublishing)
        log.info("Unpublishing own stream");
    m_model.unpublishOwnStream();
    m_needsPause = isOn(Camera) || isOn(Microphone);
    announce();
}

void OwnBroadcast::announce() {
    m_announced = streamWanted();
    if (m_announced == Nothing)
        return settle();
    const int turn = wait();
    record::RecordModule::getInstance().controller()->setClientStreamInfo(
        Const::BROADCAST_STREAM + ModelsFacade::getOwnUserId(), true, m_announced == SoundAndPictures,
        {[this, turn](const QVariant &) { go(turn, &OwnBroadcast::announced); },
         [this, turn](const QVariant &) { go(turn, &OwnBroadcast::refused); }});
}

void OwnBroadcast::announced() {
    log.info("Client stream info successfully sent. Continue");
    if (std::exchange(m_needsPause, false))
        m_pause.start();
    else
        publish();
}

void OwnBroadcast::refused() {
    log.error("Client stream info returned error. Can not continue!");
    fail();
}

void OwnBroadcast::publish() {
    if (m_announced != streamWanted()) // the wishes have changed
        return announce();
    log.info("Publishing own stream");
    if (!m_model.publishOwnStream(m_wasPublishing))
        return fail();
    const auto stream = m_model.ownNetStream();
    const auto report = [this, stream = std::weak_ptr(stream)](const rtmp::Status &status) {
        if (!stream.expired())
            handle(status);
    };
    // Queued, since the stream may be deleted in response to its own signal.
    connect(stream.get(), &NetStreamExtended::reported, this, report, Qt::QueuedConnection);
    const auto checkStream = [this, stream = std::weak_ptr(stream)] {
        if (const auto own = stream.lock(); own && !own->data()) // the stream has cleared itself
            streamEnded();
    };
    connect(stream.get(), &Record::fieldChanged, this, checkStream, Qt::QueuedConnection);
    attachDevices();
    m_publishTurn = wait();
}

// The server can also end the stream long after it was published.
void OwnBroadcast::handle(const rtmp::Status &status) {
    if (status.code == "NetStream.Publish.Start")
        return go(m_publishTurn, &OwnBroadcast::settle);
    const bool isEnd = status.info.value("level") == "error" || status.code == "NetStream.Failed" ||
                       status.code == "NetStream.Publish.BadName" ||
                       status.code == "NetStream.Unpublish.Success";
    if (!isEnd)
        return;
    log.error("The own stream has ended: {0} {1}", status.code, status.description);
    streamEnded();
}

void OwnBroadcast::streamEnded() {
    if (m_publishTurn == m_turn)
        go(m_turn, &OwnBroadcast::fail);
    else if (!m_model.changingBroadcasting)
        end();
}

void OwnBroadcast::settle() {
    const std::array staysOn{isWanted(Camera), isWanted(Microphone)};
    for (const Device device : {Camera, Microphone}) {
        // The device has gone. Its own report comes too late: then it isn't asked for any more.
        if (m_queue.front()[device] == Keep && isOn(device) && isAsked(device) && !staysOn[device])
            tellFault(device);
    }
    attachDevices();
    m_model.translatingVideo = staysOn[Camera];
    m_model.translatingAudio = staysOn[Microphone];
    m_controller.changeTranslationStatus(staysOn[Microphone], staysOn[Camera]);
    if (staysOn[Camera] || staysOn[Microphone])
        m_controller.logOnServer(Manager::instance().userSettings()->toString());
    finish();
}

// The stream could not be published. If a device was on before, the room is told that it is off now.
void OwnBroadcast::fail() {
    const bool wasOn = isOn(Camera) || isOn(Microphone);
    switchOff();
    if (wasOn)
        m_controller.changeTranslationStatus(false, false);
    finish();
}

void OwnBroadcast::switchOff() {
    m_model.unpublishOwnStream();
    m_model.translatingVideo = false;
    m_model.translatingAudio = false;
    update();
}

// --- The devices

Field<bool> &OwnBroadcast::isOn(Device device) const {
    return device == Camera ? m_model.translatingVideo : m_model.translatingAudio;
}

Field<bool> &OwnBroadcast::isAsked(Device device) const {
    return device == Camera ? m_model.askedVideo : m_model.askedAudio;
}

// Whether the device shall be on after the current request. It shall not if a later request switches it off,
// or if the device is missing.
bool OwnBroadcast::isWanted(Device device) const {
    const Wish wish = m_queue.front()[device];
    return (wish == On || (wish == Keep && isOn(device))) && isAsked(device) &&
           (device == Camera ? bool(camera()) : bool(microphone()));
}

OwnBroadcast::Content OwnBroadcast::streamWanted() const {
    return isWanted(Camera) ? SoundAndPictures : isWanted(Microphone) ? Sound : Nothing;
}

// Whether the stream that is there can go on. The request {Keep, Keep} always publishes a new one.
bool OwnBroadcast::streamCanStay() const {
    const Content present = m_model.ownNetStream() ? m_announced : Nothing;
    return m_queue.front() != Request{Keep, Keep} && present == streamWanted();
}

void OwnBroadcast::attachDevices() {
    const auto stream = m_model.ownNetStream();
    if (!stream)
        return;
    media::Camera *const seen = isWanted(Camera) ? camera() : nullptr;
    media::Microphone *const heard = isWanted(Microphone) ? microphone() : nullptr;
    stream->attachCamera(seen);
    stream->attachAudio(heard);
    if (seen)
        connect(seen, &media::Camera::failed, this, &OwnBroadcast::cameraFailed, Qt::UniqueConnection);
    if (heard)
        connect(heard, &media::Microphone::failed, this, &OwnBroadcast::microphoneFailed,
                Qt::UniqueConnection);
}

void OwnBroadcast::failed(Device device, const QString &reason) {
    log.info("The {0} failed: {1}", device == Camera ? "camera" : "microphone", reason);
    if (!isAsked(device))
        return;
    change(device, Off);
    tellFault(device);
}

void OwnBroadcast::tellFault(Device device) {
    const QString message = text("conference", device == Camera ? "cameraFailed" : "microphoneFailed");
    AlertEX::show({.message = message, .comesByItself = true});
}

void OwnBroadcast::update() {
    for (const Device device : {Camera, Microphone}) {
        const auto last = std::find_if(m_queue.rbegin(), m_queue.rend(),
                                       [&](const Request &request) { return request[device] != Keep; });
        isAsked(device) =
            m_awaitsConsent[device] || (last == m_queue.rend() ? isOn(device)() : (*last)[device] == On);
    }
    const auto stream = m_model.ownNetStream();
    if (!m_model.askedVideo) {
        m_model.forcedCam = false;
        if (stream)
            stream->attachCamera(nullptr);
    }
    if (!m_model.askedAudio) {
        m_model.forcedMic = false;
        if (stream)
            stream->attachAudio(nullptr);
    }
}

} // namespace palvant::conference
