#include "modules/record/RecordModel.h"

#include "core/PlayerType.h"
#include "core/modules/ModulesConfig.h"
#include "core/session/SoundManager.h"

namespace palvant::record {

RecordModel::RecordModel() {
    connect(this, &Record::fieldChanged, this, &RecordModel::changed);
}

void RecordModel::changed(const QString &field) {
    if (field == seeking.name()) {
        if (seeking)
            SoundManager::instance().muteAll();
        else
            SoundManager::instance().unmuteAll();
    } else if (field == record.name() && !record && PlayerType::isOnlineReplay()) {
        currentTime = duration();
        isPlaying = false;
    }
}

void RecordModel::setSettings(const QString &name, const QString &value) {
    if (name == RECORD)
        record = value == "true";
}

void RecordModel::clearModel() {
    BasicModel::clearModel();
    record = false;
    recordChangingProcess = false; // the answer is dropped, since the room was left
    isPlaying = false;
    duration = 0;
    currentTime = 0;
    if (ModulesConfig::isRewinding())
        return;
    seeking = false;
    fromStart = false;
    wasPlaying = false;
    rewindTo = 0;
    recordInfo = nullptr;
}

} // namespace palvant::record
