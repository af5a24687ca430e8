#pragma once

#include "core/modules/BasicController.h"
#include "modules/recordplayback/RecordPlaybackModel.h"
#include "modules/recordplayback/RecordedStreams.h"
#include "modules/recordplayback/model/RecordEvent.h"

namespace palvant {
class SystemEvent;
}

namespace palvant::recordplayback {

// Replays a recording from a file: the modules get each call of the server again, at its time.
class RecordPlaybackController final : public Controller<RecordPlaybackModel> {
    Q_OBJECT

public:
    RecordPlaybackController();

    void getData() override;
    void leaveRoom() override;

    void allViewCreated();
    void playRecordPlayback();
    void pauseRecordPlayback();
    // Goes to a time in milliseconds. If the recording played before, it plays on from there. To go back, the
    // modules load again, and get all calls from the start of the recording up to this time.
    void playSinceTime(double time);
    // Goes to one second before the end, and pauses there.
    void fastRecordPlayback();

    double now() const; // the time in the recording
    // Whether the replay is on its way to another time.
    bool isSought() const { return m_rewindTo.has_value(); }

    RecordedStreams streams{[this] { return now(); }};

private:
    void tick();
    void deliver(const std::function<bool(const RecordEvent &)> &isDue);
    void modulesLoaded(const SystemEvent &);
    void playFrom();
    void setPlaying(bool plays);
    void silence(bool isSilent);

    QList<RecordEvent> m_queue; // calls that were read from the file and are not delivered yet
    bool m_fromStart = false;   // whether the next read begins with the first call
    double m_timeOffset = 0;    // the time in the recording at m_startTime
    double m_startTime = 0;     // by the program's clock
    Timer m_progressTimer;
    bool m_isSilent = false;

    // For the way to another time.
    Timer m_beforeSeek;
    std::optional<double> m_rewindTo;
    bool m_isReloading = false;     // whether the modules load again, to go back
    bool m_playsAfterwards = false; // whether the replay plays once it has arrived
    bool m_fastRecordTest = false;
};

} // namespace palvant::recordplayback
