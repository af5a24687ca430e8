#pragma once

#include "platform/media/Av.h"
#include "platform/media/Frame.h"

namespace palvant::media {

// Turns the video messages of a stream into pictures.
class VideoDecoder {
public:
    struct Picture {
        Frame frame;
        double time; // when it is due in the stream, in milliseconds
    };

    // Returns the pictures that the message completes: none before the first key frame, and none if the
    // message is damaged or unknown.
    std::vector<Picture> decode(const QByteArray &message, double time);

    static VideoCodec codec(const QByteArray &message);
    static bool isKeyFrame(const QByteArray &message); // pictures before it can be left out
    static bool isSettings(const QByteArray &message); // of the codec; never leave such a message out

private:
    bool open(VideoCodec codec, const QByteArray &settings);
    std::vector<Picture> end(double time);
    std::vector<Picture> receive(double time);

    VideoCodec m_format = VideoCodec::None;
    bool m_hasBegun = false; // a key frame has come
    CodecContext m_codec;
    Packet m_packet{av_packet_alloc()};
};

} // namespace palvant::media
