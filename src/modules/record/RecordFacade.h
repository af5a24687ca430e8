#pragma once

#include <QString>

namespace palvant::PVAPI {

// The server's recording of the room.
void recordStartStopRecord(bool start);
void recordSetRecordParam(const QString &name = "", const QString &value = "");

// A recording that the server plays. Times are in milliseconds.
void recordPlay();
void recordPause();
void recordRewind(double position);
// Whether a replay, by the server or from a file, is on its way to another time. What the modules get
// meanwhile is not new to the participant.
bool recordGetSeeking();
bool recordGetOnlinePlaying();
void recordConfirmStreamPrepared(const QString &streamName); // tells the server that the stream has a picture
void recorderExternalRecorderReady();

// The time in the recording, in a replay by the server as well as in one from a file.
double recordGetTime();
// Whether the videos in the room may play. False only while a replay is paused.
bool roomGoesOn();

} // namespace palvant::PVAPI
