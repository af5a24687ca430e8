#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "core/streams/NetStreamExtended.h"
#include "modules/record/RecordModel.h"

namespace palvant {
class SystemEvent;
}

namespace palvant::record {

// The server's recording of the room, and a recording that the server plays.
class RecordController final : public Controller<RecordModel> {
    Q_OBJECT

public:
    RecordController();

    void getData() override;
    void leaveRoom() override;

    // The participant is told when the server refuses.
    void startStopRecord(bool start);
    void setRecordParam(const QString &name, const QString &value);
    // What a stream is going to carry: the server hears of it before the stream is published.
    void setClientStreamInfo(const QString &streamName, bool audio, bool video,
                             const ExtendedResponder &responder = {});

    void startReplay() { setPlaying(true); }
    void pauseReplay() { setPlaying(false); }
    // To a time in milliseconds. The way back leads over the start, and loads the modules anew.
    void rewindReplay(double position);
    void confirmStreamPrepared(const QString &streamName);
    void externalRecorderReady() { remoteCall("externalRecorderReady"); }

protected:
    void connectionClosed(const ConnectionEvent &event) override;

private:
    void changeSettingsParameter(const QString &name, const QString &value);
    void enableRecording() { model()->recordChangingProcess = true; }
    void startRecord(const QString &) {}

    // Of a recording from a file.
    void createStream(const QString &name, const QString &fileName);
    void playStream(const QString &name, int startTime, RecordTime time);
    void pauseStream(const QString &name, RecordTime time);
    void seekStream(const QString &name, int startTime, RecordTime time);
    void closeStream(const QString &name);

    // Of one that the server plays.
    void setPlaying(bool plays);
    void setStreamOffset(const QString &name, int offset);
    void seekMethodsSent(const QVariantList &streams);
    void finishRecordSeek();
    void endSeek();
    void modulesLoaded(const SystemEvent &);
    void seekRecord(double position, bool fromStart);
    void changed(const QString &field);

    Timer m_clock; // counts the time of a recording that plays
    double m_ticked = 0;
    std::optional<bool> m_wanted; // to play or to stand, until the server has answered
    std::vector<std::unique_ptr<NetStreamExtended>> m_tests;
};

} // namespace palvant::record
