#include "core/streams/NetStreamData.h"

#include "platform/media/Player.h"

namespace palvant {

void NetStreamData::setData(const media::Player &player) {
    const media::Player::Statistics now = player.statistics();
    bufferLength = std::max(now.audio.bufferSeconds, now.video.bufferSeconds);
    currentFPS = now.framesPerSecond;
    liveDelay = now.delay;

    audioBufferByteLength = now.audio.bufferBytes;
    audioBufferLength = now.audio.bufferSeconds;
    audioByteCount = now.audio.bytes;
    audioBytesPerSecond = now.audio.bytesPerSecond;
    byteCount = now.audio.bytes + now.video.bytes + now.data.bytes;
    currentBytesPerSecond = now.audio.bytesPerSecond + now.video.bytesPerSecond + now.data.bytesPerSecond;
    dataByteCount = now.data.bytes;
    dataBytesPerSecond = now.data.bytesPerSecond;
    droppedFrames = now.droppedFrames;
    maxBytesPerSecond = std::max<double>(maxBytesPerSecond, currentBytesPerSecond);
    playbackBytesPerSecond = currentBytesPerSecond;
    videoBufferByteLength = now.video.bufferBytes;
    videoBufferLength = now.video.bufferSeconds;
    videoByteCount = now.video.bytes;
    videoBytesPerSecond = now.video.bytesPerSecond;
}

QString NetStreamData::toString() const {
    QStringList lines;
    for (const FieldBase *field :
         {&audioBufferByteLength, &audioBufferLength, &audioByteCount, &audioBytesPerSecond, &audioLossRate,
          &byteCount, &currentBytesPerSecond, &dataBufferByteLength, &dataBufferLength, &dataByteCount,
          &dataBytesPerSecond, &droppedFrames, &maxBytesPerSecond, &playbackBytesPerSecond,
          &videoBufferByteLength, &videoBufferLength, &videoByteCount, &videoBytesPerSecond, &videoLossRate})
        lines += field->name() + ": " + field->toVariant().toString();
    return lines.join(" \n");
}

} // namespace palvant
