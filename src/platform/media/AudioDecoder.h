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
    // Adds what the message holds to the samples. Damaged and unknown ones add nothing.
    void decode(const QByteArray &message, std::vector<float> &samples);

    static bool isSettings(const QByteArray &message); // of the codec, for all that follows

private:
    bool open(int format, const QByteArray &settings);
    void append(const AVFrame &frame, std::vector<float> &samples);

    int m_format = -1; // the message's first byte
    CodecContext m_codec;
    Resampler m_resampler;
    int m_rate = 0; // what the resampler takes
    int m_channels = 0;
    Packet m_packet{av_packet_alloc()};
    FrameData m_frame{av_frame_alloc()};
};

} // namespace palvant::media
