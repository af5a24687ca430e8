#include "platform/media/VoiceCleaner.h"

#include <webrtc/modules/audio_processing/include/audio_processing.h>

namespace palvant::media {

namespace {

using namespace webrtc;

constexpr int kBlock = kSpeechRate / 100; // the library takes 10 ms at a time
constexpr int kDelay = 80;                // roughly from mixing a sound to its echo; the library adjusts it

AudioProcessing *makeProcessing() {
    Config config;
    config.Set(new ExtendedFilter(true));
    config.Set(new DelayAgnostic(true));
    config.Set(new ExperimentalAgc(false)); // it would change the volume of the device itself
    return AudioProcessing::Create(config);
}

} // namespace

VoiceCleaner::VoiceCleaner(const Microphone::Echo &echo) : m_processing(makeProcessing()) {
    m_processing->high_pass_filter()->Enable(true);
    m_processing->noise_suppression()->set_level(NoiseSuppression::kHigh);
    m_processing->noise_suppression()->Enable(true);

    EchoCancellation &canceller = *m_processing->echo_cancellation();
    canceller.set_suppression_level(echo.nonLinear ? EchoCancellation::kModerateSuppression
                                                   : EchoCancellation::kLowSuppression);
    canceller.Enable(echo.isCancelled);

    GainControl &gain = *m_processing->gain_control();
    gain.set_mode(GainControl::kAdaptiveDigital);
    gain.set_target_level_dbfs(9);
    gain.set_compression_gain_db(9);
    gain.Enable(echo.autoGain);
}

VoiceCleaner::~VoiceCleaner() = default;

void VoiceCleaner::hear(const std::vector<float> &samples) {
    m_heard.insert(m_heard.end(), samples.begin(), samples.end());
    std::size_t done = 0;
    for (; done + kBlock <= m_heard.size(); done += kBlock) {
        const float *block = m_heard.data() + done;
        m_processing->AnalyzeReverseStream(&block, kBlock, kSpeechRate, AudioProcessing::kMono);
    }
    m_heard.erase(m_heard.begin(), m_heard.begin() + done);
}

void VoiceCleaner::clean(qint16 *piece) {
    for (qint16 *block = piece; block < piece + kPiece; block += kBlock) {
        std::array<float, kBlock> samples;
        std::transform(block, block + kBlock, samples.begin(),
                       [](qint16 sample) { return sample / 32768.f; });
        float *channel = samples.data();
        m_processing->set_stream_delay_ms(kDelay);
        const StreamConfig form(kSpeechRate, 1);
        m_processing->ProcessStream(&channel, form, form, &channel);
        std::transform(samples.begin(), samples.end(), block, [](float sample) {
            return qint16(std::lround(std::clamp(sample * 32768, -32768.f, 32767.f)));
        });
    }
}

} // namespace palvant::media
