#pragma once

#include "platform/media/Av.h"

#include <QByteArray>

#include <vector>

namespace palvant::media {

// Sound travels through the program in this form: 48,000 pairs of samples a second, left and right.
constexpr int kRate = 48000;
constexpr int kChannels = 2;

// Turns the sound messages of a stream into samples.
class AudioDecoder {
public:
    // Decodes the message and appends its sound to the samples. A damaged or unknown message adds nothing.
    void decode(const QByteArray &message, std::vector<float> &samples);

    // Whether the message holds the settings of the codec, for all messages that follow.
    static bool isSettings(const QByteArray &message);

private:
    bool open(int format, const QByteArray &settings);
    void append(const AVFrame &frame, std::vector<float> &samples);

    int m_format = -1; // the first byte of the messages
    CodecContext m_codec;
    Resampler m_resampler;
    int m_rate = 0; // of the sound that goes into the resampler
    int m_channels = 0;
    Packet m_packet{av_packet_alloc()};
    FrameData m_frame{av_frame_alloc()};
};

} // namespace palvant::media
