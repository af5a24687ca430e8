#pragma once

#include "core/modules/BasicModel.h"

namespace palvant::record {

// Whether the server records the room.
class RecordModel final : public BasicModel {
public:
    static inline const QString RECORD = "record"; // the setting's name

    Field<bool> record{this, "record"};
    Field<bool> recordChangingProcess{this, "recordChangingProcess"};
    // Of an online replay: where it is, in milliseconds, and whether it goes on.
    Field<double> currentTime{this, "currentTime"};
    Field<bool> isPlaying{this, "isPlaying"};
    Field<bool> seeking{this, "seeking"}; // on its way to another time
    Field<bool> web{this, "web"};         // a live client has loaded it: then there is a control panel

    void setSettings(const QString &name, const QString &value) {
        if (name == RECORD)
            record = value == "true";
    }
    void clearModel() override {
        BasicModel::clearModel();
        record = false;
        recordChangingProcess = false; // nobody waits for that answer any more
    }
};

} // namespace palvant::record
