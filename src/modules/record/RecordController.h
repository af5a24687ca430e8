#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "core/streams/NetStreamExtended.h"
#include "modules/record/RecordModel.h"

namespace palvant {
class SystemEvent;
}

namespace palvant::record {

// Starts and ends the server's recording of the room, and controls the server's replay of a recording.
class RecordController final : public Controller<RecordModel> {
    Q_OBJECT

public:
    RecordController();

    void getData() override;
    void leaveRoom() override;

    // If the server refuses, a message box tells the participant.
    void startStopRecord(bool start);
    void setRecordParam(const QString &name, const QString &value);
    // Tells the server what a stream is going to carry. Call this before the stream is published.
    void setClientStreamInfo(const QString &streamName, bool audio, bool video,
                             const ExtendedResponder &responder = {});

    void startReplay() { setPlaying(true); }
    void pauseReplay() { setPlaying(false); }
    // Goes to a time in milliseconds. To go back, the modules load again, and the server replays everything
    // from the start of the recording up to this time.
    void rewindReplay(double position);
    void confirmStreamPrepared(const QString &streamName);
    void externalRecorderReady() { remoteCall("externalRecorderReady"); }

protected:
    void connectionClosed(const ConnectionEvent &event) override;

private:
    void changeSettingsParameter(const QString &name, const QString &value);
    void enableRecording() { model()->recordChangingProcess = true; }
    void startRecord(const QString &) {}

    // Calls in a recording from a file.
    void createStream(const QString &name, const QString &fileName);
    void playStream(const QString &name, int startTime, RecordTime time);
    void pauseStream(const QString &name, RecordTime time);
    void seekStream(const QString &name, int startTime, RecordTime time);
    void closeStream(const QString &name);

    // For a recording that the server plays.
    void setPlaying(bool plays);
    void setStreamOffset(const QString &name, int offset);
    void seekMethodsSent(const QVariantList &streams);
    void finishRecordSeek();
    void endSeek();
    void modulesLoaded(const SystemEvent &);
    void seekRecord(double position, bool fromStart);
    void changed(const QString &field);

    Timer m_clock; // moves currentTime on while a recording plays
    double m_lastTick = 0;
    // Whether the server was last asked to play (true) or to pause (false). Empty once it has answered.
    std::optional<bool> m_requestedPlaying;
    std::vector<std::unique_ptr<NetStreamExtended>> m_testStreams; // they wait for their first picture
};

} // namespace palvant::record
