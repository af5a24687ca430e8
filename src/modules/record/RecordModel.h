#pragma once

#include "core/modules/BasicModel.h"
#include "modules/record/model/RecordInfo.h"

namespace palvant::record {

// Whether the server records the room. When the server replays a recording, also the state of this replay.
// Times are in milliseconds.
class RecordModel final : public BasicModel {
public:
    static inline const QString RECORD = "record"; // the setting's name

    RecordModel();

    Field<bool> record{this, "record"}; // in a replay: becomes false at the end of the recording
    // Whether the recording of the room is being started or ended.
    Field<bool> recordChangingProcess{this, "recordChangingProcess"};

    Field<double> duration{this, "duration"};
    Field<double> currentTime{this, "currentTime"};
    Field<bool> isPlaying{this, "isPlaying"};
    Field<RecordInfoPointer> recordInfo{this, "recordInfo"};

    // Whether the replay is on its way to another time. The program is silent then.
    Field<bool> seeking{this, "seeking"};
    Field<bool> fromStart{this, "fromStart"}; // whether it goes back, and the modules load again for that
    Field<double> rewindTo{this, "rewindTo"};
    Field<bool> wasPlaying{this, "wasPlaying"}; // whether it played before, and goes on to play afterwards

    void setSettings(const QString &name, const QString &value);
    // At the end of the recording, the replay stays paused.
    void setPlaying(bool plays) { isPlaying = plays && currentTime < duration; }

    void clearModel() override;

private:
    void changed(const QString &field);
};

} // namespace palvant::record
