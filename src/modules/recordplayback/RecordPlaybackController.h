#pragma once

#include "core/modules/BasicController.h"
#include "modules/recordplayback/RecordPlaybackModel.h"
#include "modules/recordplayback/RecordedStreams.h"
#include "modules/recordplayback/model/RecordEvent.h"

namespace palvant {
class SystemEvent;
}

namespace palvant::recordplayback {

// Replays a recording from a file: says to the modules at each time what the server had said then.
class RecordPlaybackController final : public Controller<RecordPlaybackModel> {
    Q_OBJECT

public:
    RecordPlaybackController();

    void getData() override;
    void leaveRoom() override;

    void allViewCreated();
    void playRecordPlayback();
    void pauseRecordPlayback();
    // To a time in milliseconds; it plays on if it did, or is told to meanwhile. The way back leads over the
    // start.
    void playSinceTime(double time);
    // To one second before the end, where it stands.
    void fastRecordPlayback();

    double now() const;                                      // in the recording
    bool isSought() const { return m_rewindTo.has_value(); } // on its way to another time

    RecordedStreams streams{[this] { return now(); }};

private:
    void tick();
    void deliver(const std::function<bool(const RecordEvent &)> &isDue);
    void modulesLoaded(const SystemEvent &);
    void playFrom();
    void setPlaying(bool plays);
    void silence(bool isSilent);

    QList<RecordEvent> m_queue; // read, and not delivered
    bool m_fromStart = false;   // what is read next
    double m_timeOffset = 0;    // the time in the recording at m_startTime
    double m_startTime = 0;     // on the clock
    Timer m_progressTimer;
    bool m_isSilent = false;

    // On the way to another time.
    Timer m_beforeSeek;
    std::optional<double> m_rewindTo;
    bool m_isReloading = false;
    bool m_plays = false; // once it is there
    bool m_fastRecordTest = false;
};

} // namespace palvant::recordplayback
