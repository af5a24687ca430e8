#pragma once

#include "platform/media/Av.h"
#include "platform/media/MicrophoneSource.h"

#include <QByteArray>

#include <speex/speex.h>

namespace palvant::media {

// Turns speech, piece by piece, into the sound messages of a stream.
class SpeechEncoder {
public:
    SpeechEncoder() { speex_bits_init(&m_bits); }
    ~SpeechEncoder() {
        speex_bits_destroy(&m_bits);
        speex_encoder_destroy(m_state);
    }
    Q_DISABLE_COPY_MOVE(SpeechEncoder)

    void setQuality(int quality) { speex_encoder_ctl(m_state, SPEEX_SET_QUALITY, &quality); }

    QByteArray encode(qint16 *piece) {
        constexpr char kFormat = char(int(AudioCodec::Speex) << 4 | 2); // samples of 16 bits
        speex_bits_reset(&m_bits);
        speex_encode_int(m_state, piece, &m_bits);
        QByteArray message(1 + speex_bits_nbytes(&m_bits), kFormat);
        speex_bits_write(&m_bits, message.data() + 1, int(message.size()) - 1);
        return message;
    }

private:
    void *const m_state = speex_encoder_init(&speex_wb_mode);
    SpeexBits m_bits;
};

} // namespace palvant::media
