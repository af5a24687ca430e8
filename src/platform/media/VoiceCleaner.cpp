#include "platform/media/VoiceCleaner.h"

#include "platform/media/Speaker.h"

namespace palvant::media {

namespace {

// Milliseconds. The canceller finds an echo that comes later than the sound, and none that comes earlier; but
// sound of the far future is not there yet. Each time that the distance changes it begins anew.
constexpr int kAhead = 10;
constexpr int kTolerance = 8;

} // namespace

static_assert(Speaker::kHeardRate == kSpeechRate);

VoiceCleaner::VoiceCleaner(const Microphone::Echo &echo)
    : m_noise(speex_preprocess_state_init(kPiece, kSpeechRate)) {
    const auto set = [this](int what, auto value) { speex_preprocess_ctl(m_noise.get(), what, &value); };
    set(SPEEX_PREPROCESS_SET_DENOISE, 1);
    set(SPEEX_PREPROCESS_SET_AGC, int(echo.autoGain));
    set(SPEEX_PREPROCESS_SET_AGC_LEVEL, 14000.f); // voices stay below half of the loudest
    if (!echo.isCancelled)
        return;
    int rate = kSpeechRate;
    m_echo.reset(speex_echo_state_init(kPiece, std::clamp(echo.path, 20, 500) * kSpeechRate / 1000));
    speex_echo_ctl(m_echo.get(), SPEEX_ECHO_SET_SAMPLING_RATE, &rate);
    if (echo.nonLinear)
        speex_preprocess_ctl(m_noise.get(), SPEEX_PREPROCESS_SET_ECHO_STATE, m_echo.get());
}

void VoiceCleaner::clean(qint16 *piece, double time) {
    if (m_echo) {
        const Speaker &speaker = Speaker::instance();
        const qint64 wanted = speaker.heardAt(time + kAhead);
        if (std::abs(wanted - m_heard) > kTolerance * kSpeechRate / 1000)
            m_heard = wanted;
        std::array<float, kPiece> heard;
        speaker.readHeard(m_heard, heard.data(), kPiece);
        m_heard += kPiece;

        std::array<qint16, kPiece> reference, cleaned;
        std::transform(heard.begin(), heard.end(), reference.begin(),
                       [](float sample) { return qint16(sample * 32767); });
        speex_echo_cancellation(m_echo.get(), piece, reference.data(), cleaned.data());
        std::copy(cleaned.begin(), cleaned.end(), piece);
    }
    speex_preprocess_run(m_noise.get(), piece);
}

} // namespace palvant::media
