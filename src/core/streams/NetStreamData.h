#pragma once

#include "lib/records/Record.h"

namespace palvant {

namespace media {
class Player;
}

// A copy of a stream's statistics. The length of a buffer is in seconds, or in bytes if the name says so.
// Counts are in bytes, and rates in bytes per second.
class NetStreamData final : public Record {
public:
    Field<double> bufferLength{this, "bufferLength"};
    Field<double> currentFPS{this, "currentFPS"};
    Field<double> liveDelay{this, "liveDelay"};

    Field<double> audioBufferByteLength{this, "audioBufferByteLength"};
    Field<double> audioBufferLength{this, "audioBufferLength"};
    Field<double> audioByteCount{this, "audioByteCount"};
    Field<double> audioBytesPerSecond{this, "audioBytesPerSecond"};
    Field<double> audioLossRate{this, "audioLossRate"};
    Field<double> byteCount{this, "byteCount"};
    Field<double> currentBytesPerSecond{this, "currentBytesPerSecond"};
    Field<double> dataBufferByteLength{this, "dataBufferByteLength"};
    Field<double> dataBufferLength{this, "dataBufferLength"};
    Field<double> dataByteCount{this, "dataByteCount"};
    Field<double> dataBytesPerSecond{this, "dataBytesPerSecond"};
    Field<double> droppedFrames{this, "droppedFrames"};
    Field<double> maxBytesPerSecond{this, "maxBytesPerSecond"};
    Field<double> playbackBytesPerSecond{this, "playbackBytesPerSecond"};
    Field<double> videoBufferByteLength{this, "videoBufferByteLength"};
    Field<double> videoBufferLength{this, "videoBufferLength"};
    Field<double> videoByteCount{this, "videoByteCount"};
    Field<double> videoBytesPerSecond{this, "videoBytesPerSecond"};
    Field<double> videoLossRate{this, "videoLossRate"};

    void setData(const media::Player &player);
    QString toString() const; // one line for each value, from audioBufferByteLength on
};

} // namespace palvant
