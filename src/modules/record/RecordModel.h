#pragma once

#include "core/modules/BasicModel.h"
#include "modules/record/model/RecordInfo.h"

namespace palvant::record {

// Whether the server records the room; and of a recording that the server plays, where it is. Times are in
// milliseconds.
class RecordModel final : public BasicModel {
public:
    static inline const QString RECORD = "record"; // the setting's name

    RecordModel();

    Field<bool> record{this, "record"}; // in a replay: it has not ended
    Field<bool> recordChangingProcess{this, "recordChangingProcess"};

    Field<double> duration{this, "duration"};
    Field<double> currentTime{this, "currentTime"};
    Field<bool> isPlaying{this, "isPlaying"};
    Field<RecordInfoPointer> recordInfo{this, "recordInfo"};

    Field<bool> seeking{this, "seeking"};     // on its way to another time: then nothing is heard
    Field<bool> fromStart{this, "fromStart"}; // over the start of the recording
    Field<double> rewindTo{this, "rewindTo"};
    Field<bool> wasPlaying{this, "wasPlaying"}; // before that

    void setSettings(const QString &name, const QString &value);
    // A replay at its end never plays.
    void setPlaying(bool plays) { isPlaying = plays && currentTime < duration; }

    void clearModel() override;

private:
    void changed(const QString &field);
};

} // namespace palvant::record
