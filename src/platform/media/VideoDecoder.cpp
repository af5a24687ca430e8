#include "platform/media/VideoDecoder.h"

namespace palvant::media {

namespace {

constexpr int kMostPixels = 4096 * 2304; // more than any screen that somebody would share

// Whether the settings of the codec come in messages of their own. The messages of such a codec also tell
// when their picture is due.
bool hasSettings(VideoCodec codec) {
    return codec == VideoCodec::H264 || codec == VideoCodec::Film;
}

// Anybody can have made a film. So only decoders that are well maintained are allowed.
AVCodecID filmCodec(const QByteArray &settings) {
    const int codec = filmSetting(settings, 0);
    switch (codec) {
    case AV_CODEC_ID_H264:
    case AV_CODEC_ID_HEVC:
    case AV_CODEC_ID_MPEG4:
    case AV_CODEC_ID_VP8:
    case AV_CODEC_ID_VP9:
    case AV_CODEC_ID_AV1:
    case AV_CODEC_ID_FLV1:
    case AV_CODEC_ID_VP6F:
    case AV_CODEC_ID_FLASHSV:
        return AVCodecID(codec);
    default:
        return AV_CODEC_ID_NONE;
    }
}

AVCodecID codecOf(VideoCodec codec, const QByteArray &settings) {
    switch (codec) {
    case VideoCodec::None:
        return AV_CODEC_ID_NONE;
    case VideoCodec::Flv:
        return AV_CODEC_ID_FLV1;
    case VideoCodec::Screen:
        return AV_CODEC_ID_FLASHSV;
    case VideoCodec::Vp6:
        return AV_CODEC_ID_VP6F;
    case VideoCodec::Vp6Alpha:
        return AV_CODEC_ID_VP6A;
    case VideoCodec::Screen2:
        return AV_CODEC_ID_FLASHSV2;
    case VideoCodec::H264:
        return AV_CODEC_ID_H264;
    case VideoCodec::Film:
        return filmCodec(settings);
    }
    return AV_CODEC_ID_NONE;
}

int kind(const QByteArray &message) {
    return message.isEmpty() ? 0 : quint8(message.at(0)) >> 4;
}

} // namespace

VideoCodec VideoDecoder::codec(const QByteArray &message) {
    return message.isEmpty() ? VideoCodec::None : VideoCodec(message.at(0) & 0x0f);
}

bool VideoDecoder::isSettings(const QByteArray &message) {
    return hasSettings(codec(message)) && message.size() > 1 && message.at(1) == 0;
}

bool VideoDecoder::isKeyFrame(const QByteArray &message) {
    const bool isPicture = !hasSettings(codec(message)) || (message.size() > 1 && message.at(1) == 1);
    return kind(message) == 1 && isPicture;
}

bool VideoDecoder::open(VideoCodec codec, const QByteArray &settings) {
    m_format = codec;
    m_hasBegun = false;
    m_codec = nullptr;
    const AVCodec *decoder = avcodec_find_decoder(codecOf(codec, settings));
    if (!decoder)
        return false;
    CodecContext context(avcodec_alloc_context3(decoder));
    context->thread_count = 1; // more threads would hold pictures back
    context->max_pixels = kMostPixels;
    context->pkt_timebase = {1, 1000};
    if (!openDecoder(*context, codec == VideoCodec::Film ? settings.mid(4) : settings))
        return false;
    m_codec = std::move(context);
    return true;
}

std::vector<VideoDecoder::Picture> VideoDecoder::decode(const QByteArray &message, double time) {
    constexpr int kCommand = 5; // the kind of a message that holds no picture
    const VideoCodec format = codec(message);
    if (message.size() < 2 || kind(message) == kCommand)
        return {};
    qsizetype start = 1;
    int wait = 0; // from decoding a picture to showing it
    if (hasSettings(format)) {
        if (message.size() < 5)
            return {};
        start = 5;
        if (message.at(1) == 0) {
            open(format, message.mid(start));
            return {};
        }
        if (format != m_format)
            return {}; // the settings for this codec haven't come yet
        if (message.at(1) != 1)
            return end(time);
        wait = qint32(quint32(quint8(message.at(2))) << 24 | quint8(message.at(3)) << 16 |
                      quint8(message.at(4)) << 8) >>
               8;
    } else if (format == VideoCodec::Vp6 || format == VideoCodec::Vp6Alpha) {
        start = 2; // the second byte says how much of the edges to cut off
        if (format != m_format ||
            (m_codec && m_codec->extradata && m_codec->extradata[0] != quint8(message.at(1))))
            open(format, message.mid(1, 1));
    }
    if (format != m_format)
        open(format, {});
    m_hasBegun |= isKeyFrame(message);
    if (!m_codec || !m_hasBegun || av_new_packet(m_packet.get(), int(message.size() - start)) < 0)
        return {};
    std::copy(message.begin() + start, message.end(), m_packet->data);
    m_packet->dts = qint64(time);
    m_packet->pts = qint64(time) + std::clamp(wait, -1000, 1000);
    avcodec_send_packet(m_codec.get(), m_packet.get());
    av_packet_unref(m_packet.get());
    return receive(time);
}

// Returns the pictures that the decoder still holds. After this, the decoder waits for a key frame.
std::vector<VideoDecoder::Picture> VideoDecoder::end(double time) {
    if (!m_codec)
        return {};
    avcodec_send_packet(m_codec.get(), nullptr);
    std::vector<Picture> pictures = receive(time);
    avcodec_flush_buffers(m_codec.get());
    m_hasBegun = false;
    return pictures;
}

std::vector<VideoDecoder::Picture> VideoDecoder::receive(double time) {
    std::vector<Picture> pictures;
    while (true) {
        FrameData frame(av_frame_alloc());
        if (avcodec_receive_frame(m_codec.get(), frame.get()) != 0)
            return pictures;
        const double due = frame->pts == AV_NOPTS_VALUE ? time : double(frame->pts);
        pictures.push_back({Frame(std::shared_ptr<const AVFrame>(std::move(frame))), due});
    }
}

} // namespace palvant::media
