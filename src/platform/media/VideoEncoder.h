#pragma once

#include "platform/media/Av.h"
#include "platform/media/Camera.h"

namespace palvant::media {

// Turns pictures into the video messages of a stream.
class VideoEncoder {
public:
    // Returns the messages for one picture. At the beginning, and when the settings have changed, the first
    // message holds the settings of the codec.
    QList<QByteArray> encode(const Frame &frame, double time, const Camera::Settings &settings);
    void begin() { m_codec = nullptr; } // the next picture is the first one of a stream

private:
    bool open();
    FrameData fit(const AVFrame &picture);

    Camera::Settings m_settings;
    CodecContext m_codec;
    qint64 m_number = 0; // of the next picture without H.264
    Scaler m_scaler;
    Packet m_packet{av_packet_alloc()};
};

} // namespace palvant::media
