#pragma once

#include <QString>

namespace palvant::PVAPI {

// The replay of a recording from a file. Elsewhere these do nothing. Times are in milliseconds.
void playRecordPlayback();
void pauseRecordPlayback();
void fastRecordPlayback(); // to one second before the end
void playSinceTime(double time = 0);
bool recordGetOfflinePlaying();
bool recordGetOfflineSeeking();
double recordGetOfflineTime();
void allViewCreated(); // the windows of the room are there
QString getPortalAddressForOfflineRecord();

// Its files. The path is empty where there is no such file.
void setFilesDerictory(const QString &path);
QString getFilePathFromFilesDirectory(const QString &fileName);

// What it says of its streams.
void createRecordStream(const QString &name, const QString &fileName, double startTime = 0);
void playRecordStream(const QString &name, double startTime = 0, double recordTime = 0);
void pauseRecordStream(const QString &name, double recordTime = 0);
void seekRecordStream(const QString &name, double startTime = 0, double recordTime = 0);
void closeRecordStream(const QString &name);

} // namespace palvant::PVAPI
