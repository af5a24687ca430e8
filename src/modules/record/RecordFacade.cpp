#include "modules/record/RecordFacade.h"

#include "modules/record/RecordModule.h"

namespace palvant {

static record::RecordController &controller() {
    return *record::RecordModule::getInstance().controller();
}

void PVAPI::recordStartStopRecord(bool start) {
    controller().startStopRecord(start);
}

void PVAPI::recordSetRecordParam(const QString &name, const QString &value) {
    controller().setRecordParam(name, value);
}

bool PVAPI::recordGetSeeking() {
    return record::RecordModule::getInstance().model()->seeking;
}

} // namespace palvant
