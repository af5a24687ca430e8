#pragma once

#include "core/modules/BasicModel.h"

namespace palvant::recordplayback {

// The replay of a recording from a file. Times are in milliseconds.
class RecordPlaybackModel final : public BasicModel {
public:
    Field<double> currentRecordTime{this, "currentRecordTime"};
    Field<double> totalTime{this, "totalTime"};
    Field<bool> isPlaying{this, "isPlaying"};
    Field<bool> controlEnabled{this, "controlEnabled"}; // true once all windows of the room exist
};

} // namespace palvant::recordplayback
