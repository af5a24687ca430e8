#include "platform/media/AudioDecoder.h"

namespace palvant::media {

namespace {

constexpr qsizetype kLargest = 64 << 10; // a message may have so many bytes
constexpr int kLongest = kRate;          // a message may give so many pairs of samples

// Whether the settings of the codec come in messages of their own.
bool hasSettings(int format) {
    return AudioCodec(format >> 4) == AudioCodec::Aac || AudioCodec(format >> 4) == AudioCodec::Film;
}

// Anybody can have made a film. So only decoders that are well maintained are allowed.
AVCodecID filmCodec(const QByteArray &settings) {
    const int codec = filmSetting(settings, 0);
    switch (codec) {
    case AV_CODEC_ID_AAC:
    case AV_CODEC_ID_MP3:
    case AV_CODEC_ID_OPUS:
    case AV_CODEC_ID_VORBIS:
    case AV_CODEC_ID_SPEEX:
    case AV_CODEC_ID_NELLYMOSER:
        return AVCodecID(codec);
    default:
        return AV_CODEC_ID_NONE;
    }
}

AVCodecID codecOf(AudioCodec codec, const QByteArray &settings) {
    switch (codec) {
    case AudioCodec::Mp3:
        return AV_CODEC_ID_MP3;
    case AudioCodec::Nellymoser16:
    case AudioCodec::Nellymoser8:
    case AudioCodec::Nellymoser:
        return AV_CODEC_ID_NELLYMOSER;
    case AudioCodec::Aac:
        return AV_CODEC_ID_AAC;
    case AudioCodec::Speex:
        return AV_CODEC_ID_SPEEX;
    case AudioCodec::Film:
        return filmCodec(settings);
    }
    return AV_CODEC_ID_NONE;
}

int rateOf(AudioCodec codec, int format) {
    switch (codec) {
    case AudioCodec::Nellymoser8:
        return 8000;
    case AudioCodec::Nellymoser16:
    case AudioCodec::Speex:
        return 16000;
    default:
        return 44100 >> (3 - (format >> 2 & 3));
    }
}

} // namespace

bool AudioDecoder::isSettings(const QByteArray &message) {
    return message.size() > 1 && hasSettings(quint8(message.at(0))) && message.at(1) == 0;
}

bool AudioDecoder::open(int format, const QByteArray &settings) {
    m_format = format;
    m_codec = nullptr;
    const auto codec = AudioCodec(format >> 4);
    const AVCodec *decoder = avcodec_find_decoder(codecOf(codec, settings));
    if (!decoder)
        return false;
    CodecContext context(avcodec_alloc_context3(decoder));
    context->thread_count = 1;
    const bool isFilm = codec == AudioCodec::Film;
    const bool isStereo = (format & 1) && codec != AudioCodec::Speex;
    context->sample_rate = isFilm ? std::clamp(filmSetting(settings, 1), 0, 192000) : rateOf(codec, format);
    av_channel_layout_default(&context->ch_layout, isFilm     ? std::clamp(filmSetting(settings, 2), 1, 8)
                                                   : isStereo ? 2
                                                              : 1);
    if (!openDecoder(*context, isFilm ? settings.mid(12) : settings))
        return false;
    m_codec = std::move(context);
    return true;
}

void AudioDecoder::decode(const QByteArray &message, std::vector<float> &samples) {
    if (message.size() < 2 || message.size() > kLargest)
        return;
    const int format = quint8(message.at(0));
    qsizetype start = 1;
    if (hasSettings(format)) {
        start = 2;
        if (isSettings(message)) {
            open(format, message.mid(2));
            return;
        }
        if (format != m_format)
            return; // the settings for this format haven't come yet
    } else if (format != m_format) {
        open(format, {});
    }
    if (!m_codec || av_new_packet(m_packet.get(), int(message.size() - start)) < 0)
        return;
    std::copy(message.begin() + start, message.end(), m_packet->data);
    avcodec_send_packet(m_codec.get(), m_packet.get());
    av_packet_unref(m_packet.get());
    const std::size_t most = samples.size() + kLongest * kChannels;
    while (samples.size() < most && avcodec_receive_frame(m_codec.get(), m_frame.get()) == 0)
        append(*m_frame, samples);
}

void AudioDecoder::append(const AVFrame &frame, std::vector<float> &samples) {
    const int channels = frame.ch_layout.nb_channels;
    if (!m_resampler || frame.sample_rate != m_rate || channels != m_channels) {
        m_rate = frame.sample_rate;
        m_channels = channels;
        m_resampler = makeResampler(kRate, kChannels, AV_SAMPLE_FMT_FLT, m_rate, m_channels,
                                    AVSampleFormat(frame.format));
        if (!m_resampler)
            return;
    }
    const std::size_t before = samples.size();
    const int room = swr_get_out_samples(m_resampler.get(), frame.nb_samples);
    if (room <= 0 || room > 10 * kLongest)
        return;
    samples.resize(before + std::size_t(room) * kChannels);
    auto *out = reinterpret_cast<uint8_t *>(samples.data() + before);
    const int made = swr_convert(m_resampler.get(), &out, room,
                                 const_cast<const uint8_t **>(frame.extended_data), frame.nb_samples);
    samples.resize(before + std::size_t(std::max(made, 0)) * kChannels);
    for (std::size_t i = before; i < samples.size(); ++i) // a damaged message can give any numbers
        samples[i] = std::isfinite(samples[i]) ? std::clamp(samples[i], -1.f, 1.f) : 0;
}

} // namespace palvant::media
