#pragma once

#include <QByteArray>
#include <QtEndian>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <memory>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

// Helpers for the files of this folder. The headers that other folders use don't include this one.
namespace palvant::media {

template<auto free>
struct Release {
    template<class T>
    void operator()(T *object) const {
        if constexpr (requires { free(&object); })
            free(&object);
        else
            free(object);
    }
};

using CodecContext = std::unique_ptr<AVCodecContext, Release<avcodec_free_context>>;
using Packet = std::unique_ptr<AVPacket, Release<av_packet_free>>;
using FrameData = std::unique_ptr<AVFrame, Release<av_frame_free>>;
using Resampler = std::unique_ptr<SwrContext, Release<swr_free>>;
using Scaler = std::unique_ptr<SwsContext, Release<sws_freeContext>>;

// Otherwise a damaged stream would fill the terminal with messages.
inline const bool isQuiet = (av_log_set_level(AV_LOG_FATAL), true);

// Some codecs have settings, which a stream sends before its first picture or sound. For others they are
// empty.
inline bool openDecoder(AVCodecContext &context, const QByteArray &settings) {
    if (!settings.isEmpty()) {
        context.extradata =
            static_cast<uint8_t *>(av_mallocz(settings.size() + AV_INPUT_BUFFER_PADDING_SIZE));
        std::copy(settings.begin(), settings.end(), context.extradata);
        context.extradata_size = int(settings.size());
    }
    return avcodec_open2(&context, context.codec, nullptr) >= 0;
}

// Returns a null pointer if the values make no sense.
inline Resampler makeResampler(int rate, int channels, AVSampleFormat format, int fromRate, int fromChannels,
                               AVSampleFormat fromFormat) {
    AVChannelLayout to, from;
    av_channel_layout_default(&to, channels);
    av_channel_layout_default(&from, fromChannels);
    SwrContext *resampler = nullptr;
    swr_alloc_set_opts2(&resampler, &to, format, rate, &from, fromFormat, fromRate, 0, nullptr);
    Resampler result(resampler);
    if (fromChannels == 1 && channels == 2) // both ears hear it at full volume
        av_opt_set_double(resampler, "rematrix_volume", std::sqrt(2.), 0);
    return result && swr_init(result.get()) >= 0 ? std::move(result) : nullptr;
}

// Milliseconds of a clock that only goes forward.
inline double steadyTime() {
    using Milliseconds = std::chrono::duration<double, std::milli>;
    return Milliseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// The numbers that stand for the codecs in a stream. Film means any codec of a film: its settings begin with
// FFmpeg's number for the codec.
enum class VideoCodec {
    None = 0,
    Flv = 2,
    Screen = 3,
    Vp6 = 4,
    Vp6Alpha = 5,
    Screen2 = 6,
    H264 = 7,
    Film = 15
};
enum class AudioCodec {
    Mp3 = 2,
    Nellymoser16 = 4,
    Nellymoser8 = 5,
    Nellymoser = 6,
    Aac = 10,
    Speex = 11,
    Film = 15
};

// One of the numbers with which the settings of a film's codec begin.
inline int filmSetting(const QByteArray &settings, int index) {
    return settings.size() < (index + 1) * 4 ? 0 : qFromBigEndian<qint32>(settings.constData() + index * 4);
}

} // namespace palvant::media
