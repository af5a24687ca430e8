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

// The participant's own camera and microphone on their way into the room.
//
// Requests wait in one line. The first one is being carried out: the server is told that a device stays on,
// the old stream ends, the server is told what the new one carries, it is published, and everybody hears of
// the outcome. What has come of it stands in the model, and so does what was last asked for.
class OwnBroadcast final : public QObject {
    Q_OBJECT

public:
    enum Device { Camera, Microphone };
    enum Wish { Keep = -1, Off, On };

    OwnBroadcast(ConferenceController &controller, ConferenceModel &model);

    // A device that is to be off falls silent at once, whatever else waits.
    void change(Wish camera, Wish microphone);

    // The same for later, when the participant has allowed it. What is to be off before that stays off.
    std::function<void()> changeOnceAllowed(Wish camera, Wish microphone);

    // Asks the participant's system whether a device may be used, for a start that may follow. There is no
    // answer when the device is to be off before that.
    using Answered = std::function<void(const QString &answer)>;
    void ask(Device device, const Answered &answered);

    // Gives up all that waits or runs, and leaves both devices off.
    void end();

private:
    using Request = std::array<Wish, 2>;
    using Step = void (OwnBroadcast::*)();

    void takeBack(Device device);
    void run();
    void begin();
    void replaceStream();
    void announce();
    void announced();
    void refused();
    void publish();
    void handle(const rtmp::Status &status);
    void lose();
    void published();
    void settle();
    void fail();
    void finish();
    void switchOff();

    // The step is taken with the server's answer, unless that comes too late.
    int wait();
    void go(int turn, Step step);

    bool isWanted(Device device) const;
    bool isAsWanted() const;
    void carry();
    void update();
    void cameraFailed(const QString &reason);
    void microphoneFailed(const QString &reason);

    Field<bool> &isOn(Device device) const;
    Field<bool> &isAsked(Device device) const;

    ConferenceController &m_controller;
    ConferenceModel &m_model;
    std::deque<Request> m_line;
    std::array<bool, 2> m_asks{};      // the participant's system
    std::array<int, 2> m_stops{};      // so far: a start that was asked for before one of them is void
    std::array<bool, 2> m_announced{}; // to the server: what the stream is going to carry
    bool m_wasPublishing = false;
    bool m_pauses = false; // before it publishes
    int m_turn = 0;        // goes on with each step
    int m_publishTurn = 0; // the one that waits for a stream to be published
    Timer m_patience{10'000};
    Timer m_pause{1000}; // before who was on air is again
};

} // namespace palvant::conference
