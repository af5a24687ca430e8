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
bool recordGetSeeking(); // of either replay: what comes now is no news
bool recordGetOnlinePlaying();
void recordConfirmStreamPrepared(const QString &streamName); // it has a picture
void recorderExternalRecorderReady();

// Of the replay that runs, the server's or that of a file.
double recordGetTime();
// What the room plays goes on: always, but while a replay stands.
bool roomGoesOn();

} // namespace palvant::PVAPI
