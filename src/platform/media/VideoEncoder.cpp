#include "platform/media/VideoEncoder.h"

namespace palvant::media {

namespace {

constexpr char kKeyFrame = 0x10;
constexpr char kOtherFrame = 0x20;

// Makes the settings of the codec, in the form that decoders want. The encoder gives two units. Before each
// of them stands its length, in four bytes.
QByteArray h264Settings(const QByteArray &units) {
    const auto length = [&](qsizetype at) {
        return units.size() < at + 4 ? 0 : qsizetype(qFromBigEndian<quint32>(units.constData() + at));
    };
    // A newer FFmpeg has already made the settings, but a few bytes follow that mean nothing.
    if (units.startsWith('\x01')) {
        const qsizetype picture = 11 + (length(4) & 0xffff);
        return units.left(picture + (length(picture - 4) & 0xffff));
    }
    const qsizetype first = length(0);
    const qsizetype second = length(4 + first);
    if (first < 4 || units.size() < 8 + first + second)
        return {};
    const QByteArray sequence = units.mid(4, first);
    const QByteArray picture = units.mid(8 + first, second);
    const auto number = [](qsizetype size) { return QByteArray{} + char(size >> 8) + char(size); };
    return QByteArray("\x01", 1) + sequence.mid(1, 3) + "\xff\xe1" + number(first) + sequence + '\x01' +
           number(second) + picture;
}

} // namespace

bool VideoEncoder::open() {
    const AVCodec *encoder = avcodec_find_encoder_by_name(m_settings.useH264 ? "libx264" : "flv");
    if (!encoder)
        return false;
    const int quality = std::clamp(m_settings.quality, 1, 100);
    CodecContext context(avcodec_alloc_context3(encoder));
    context->width = std::clamp(m_settings.size.width(), 16, 1920) & ~1;
    context->height = std::clamp(m_settings.size.height(), 16, 1920) & ~1;
    context->pix_fmt = AV_PIX_FMT_YUV420P;
    context->framerate = {std::max(m_settings.frameRate, 1), 1};
    // The encoder without H.264 gives each unit of time its share of the bit rate. So each picture has to
    // last one unit.
    context->time_base = m_settings.useH264 ? AVRational{1, 1000} : av_inv_q(context->framerate);
    context->gop_size = std::max(m_settings.keyFrame, 1);
    context->max_b_frames = 0;
    context->thread_count = 1;
    if (m_settings.bitRate > 0) {
        context->rc_max_rate = m_settings.bitRate * 1000ll;
        context->rc_buffer_size = m_settings.bitRate * 500; // half a second
    }
    if (m_settings.useH264) {
        context->level = 20;
        context->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        av_opt_set(context->priv_data, "preset", "veryfast", 0);
        av_opt_set(context->priv_data, "tune", "zerolatency", 0);
        av_opt_set(context->priv_data, "profile", "baseline", 0);
        av_opt_set(context->priv_data, "x264-params", "annexb=0:scenecut=0", 0);
        av_opt_set_double(context->priv_data, "crf", 45 - quality * 0.27, 0);
    } else if (m_settings.bitRate > 0) {
        context->bit_rate = context->rc_max_rate;
    } else {
        context->flags |= AV_CODEC_FLAG_QSCALE;
        context->global_quality = FF_QP2LAMBDA * (31 - quality * 29 / 100);
    }
    if (avcodec_open2(context.get(), encoder, nullptr) < 0)
        return false;
    m_codec = std::move(context);
    return true;
}

// Returns the middle of the picture, in the size and the format for the encoder.
FrameData VideoEncoder::fit(const AVFrame &picture) {
    const QSize size(m_codec->width, m_codec->height);
    const QSize part = size.scaled(picture.width, picture.height, Qt::KeepAspectRatio);
    FrameData from(av_frame_alloc());
    from->format = picture.format;
    from->width = picture.width;
    from->height = picture.height;
    std::copy_n(picture.data, AV_NUM_DATA_POINTERS, from->data);
    std::copy_n(picture.linesize, AV_NUM_DATA_POINTERS, from->linesize);
    from->crop_left = from->crop_right = (picture.width - part.width()) / 2 & ~1;
    from->crop_top = from->crop_bottom = (picture.height - part.height()) / 2 & ~1;

    FrameData frame(av_frame_alloc());
    frame->format = m_codec->pix_fmt;
    frame->width = size.width();
    frame->height = size.height();
    if (av_frame_apply_cropping(from.get(), AV_FRAME_CROP_UNALIGNED) < 0 ||
        av_frame_get_buffer(frame.get(), 0) < 0)
        return nullptr;
    m_scaler.reset(sws_getCachedContext(m_scaler.release(), from->width, from->height,
                                        AVPixelFormat(from->format), size.width(), size.height(),
                                        m_codec->pix_fmt, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!m_scaler)
        return nullptr;
    sws_scale(m_scaler.get(), from->data, from->linesize, 0, from->height, frame->data, frame->linesize);
    return frame;
}

QList<QByteArray> VideoEncoder::encode(const Frame &picture, double time, const Camera::Settings &settings) {
    const char codec = char(settings.useH264 ? VideoCodec::H264 : VideoCodec::Flv);
    QList<QByteArray> messages;
    if (!m_codec || settings != m_settings) {
        m_settings = settings;
        m_codec = nullptr;
        if (!open())
            return {};
        if (settings.useH264) {
            const QByteArray units(reinterpret_cast<const char *>(m_codec->extradata),
                                   m_codec->extradata_size);
            messages += char(kKeyFrame | codec) + QByteArray(4, 0) + h264Settings(units);
        }
    }
    const FrameData frame = fit(*picture.data());
    if (!frame)
        return messages;
    frame->pts = settings.useH264 ? qint64(time) : m_number++;
    frame->quality = m_codec->global_quality; // the encoder without H.264 reads it from each picture
    avcodec_send_frame(m_codec.get(), frame.get());
    while (avcodec_receive_packet(m_codec.get(), m_packet.get()) == 0) {
        const bool isKey = m_packet->flags & AV_PKT_FLAG_KEY;
        QByteArray message(1, char((isKey ? kKeyFrame : kOtherFrame) | codec));
        if (settings.useH264)
            message += QByteArray("\x01\0\0\0", 4);
        messages += message.append(reinterpret_cast<const char *>(m_packet->data), m_packet->size);
        av_packet_unref(m_packet.get());
    }
    return messages;
}

} // namespace palvant::media
