#pragma once

#include "lib/clock/Clock.h"
#include "lib/records/Record.h"

#include <array>
#include <deque>

namespace palvant::rtmp {
struct Status;
}

namespace palvant::conference {

class ConferenceController;
class ConferenceModel;

// Sends the participant's own camera and microphone to the room.
//
// Requests wait in a queue, and are carried out one after another. Each request takes these steps:
// 1. If a device stays on, the server is told so.
// 2. The old stream ends.
// 3. The server is told what the new stream will carry.
// 4. The new stream is published.
// 5. The room is told which devices are on.
// Every stream carries sound: silence while only the camera is on. So the microphone joins and leaves the
// stream of the camera with step 5 alone, and the others hear the first words.
// ConferenceModel says what is on now (translatingVideo) and what was asked for last (askedVideo).
class OwnBroadcast final : public QObject {
    Q_OBJECT

public:
    enum Device { Camera, Microphone };
    enum Wish { Keep = -1, Off, On };

    OwnBroadcast(ConferenceController &controller, ConferenceModel &model);

    // Adds a request to the queue. A device that is switched off stops sending at once, even if other
    // requests are still waiting.
    void change(Wish camera, Wish microphone);
    void change(Device device, Wish wish) { device == Camera ? change(wish, Keep) : change(Keep, wish); }

    // Returns a function that does the same later, when the participant has allowed it. If a device is
    // switched off in the meantime, the function doesn't switch it on again.
    std::function<void()> changeOnceAllowed(Wish camera, Wish microphone);

    // Asks the operating system whether the program may use a device. If the device is switched off in the
    // meantime, `answered` isn't called.
    using Answered = std::function<void(const QString &answer)>;
    void ask(Device device, const Answered &answered);

    // The model's askedVideo or askedAudio.
    Field<bool> &isAsked(Device device) const;

    // Drops all requests, also the current one, and switches both devices off.
    void end();

private:
    using Request = std::array<Wish, 2>;
    using Step = void (OwnBroadcast::*)();
    enum Content { Nothing, Sound, SoundAndPictures };

    // Cancels all starts of the device that still wait for consent.
    void cancelStart(Device device);
    void run();
    void begin();
    void replaceStream();
    void announce();
    void announced();
    void refused();
    void publish();
    void handle(const rtmp::Status &status);
    void streamEnded();
    void settle();
    void fail();
    void finish();
    void switchOff();

    // wait() is called when a request was sent to the server. It returns a number, with which go() takes the
    // next step when the answer comes. If the answer comes too late, go() does nothing.
    int wait();
    void go(int turn, Step step);

    bool isWanted(Device device) const;
    Content streamWanted() const;
    bool streamCanStay() const;
    void attachDevices();
    void update();
    void cameraFailed(const QString &reason) { failed(Camera, reason); }
    void microphoneFailed(const QString &reason) { failed(Microphone, reason); }
    void failed(Device device, const QString &reason);
    void tellFault(Device device);

    Field<bool> &isOn(Device device) const;

    ConferenceController &m_controller;
    ConferenceModel &m_model;
    std::deque<Request> m_queue;
    std::array<bool, 2> m_awaitsConsent{}; // by device: whether a start waits for consent
    std::array<int, 2> m_stops{};          // how often it was switched off; cancels older starts
    Content m_announced = Nothing;         // what the server was told that the stream will carry
    bool m_wasPublishing = false;
    bool m_needsPause = false; // whether to pause before the stream is published
    int m_turn = 0;            // changes with each step, so that late answers are recognised
    int m_publishTurn = 0;     // the value of m_turn while a stream is being published
    Timer m_patience{30'000};  // the line may stop for so long before the connection is given up
    Timer m_pause{1000};       // before a participant who was on air publishes again
};

} // namespace palvant::conference
