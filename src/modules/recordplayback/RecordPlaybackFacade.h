#pragma once

#include <QString>

namespace palvant::PVAPI {

// The replay of a recording from a file. Otherwise these functions do nothing. Times are in milliseconds.
void playRecordPlayback();
void pauseRecordPlayback();
void fastRecordPlayback(); // goes to one second before the end, and pauses
void playSinceTime(double time = 0);
bool recordGetOfflinePlaying();
bool recordGetOfflineSeeking();
double recordGetOfflineTime();
void allViewCreated(); // call this when all windows of the room exist
QString getPortalAddressForOfflineRecord();

// The folder with the files of the recording. The path is empty if there is no such file in it.
void setFilesDerictory(const QString &path);
QString getFilePathFromFilesDirectory(const QString &fileName);

// For the recorded calls that concern streams.
void createRecordStream(const QString &name, const QString &fileName, double startTime = 0);
void playRecordStream(const QString &name, double startTime = 0, double recordTime = 0);
void pauseRecordStream(const QString &name, double recordTime = 0);
void seekRecordStream(const QString &name, double startTime = 0, double recordTime = 0);
void closeRecordStream(const QString &name);

} // namespace palvant::PVAPI
