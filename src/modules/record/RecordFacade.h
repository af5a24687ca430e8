#pragma once

#include <QString>

namespace palvant::PVAPI {

// The server's recording of the room.
void recordStartStopRecord(bool start);
void recordSetRecordParam(const QString &name = "", const QString &value = "");

} // namespace palvant::PVAPI
