#pragma once

#include <QString>

namespace palvant::PVAPI {

// The server's recording of the room.
void recordStartStopRecord(bool start);
void recordSetRecordParam(const QString &name = "", const QString &value = "");

// An online replay is on its way to another time: what comes now is no news.
bool recordGetSeeking();

} // namespace palvant::PVAPI
