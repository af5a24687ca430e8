#include "platform/media/VoiceCleaner.h"

// Debian 12 has version 0.3 of the library, and Debian 13 version 1.
#if __has_include(<modules/audio_processing/include/audio_processing.h>)
#include <modules/audio_processing/include/audio_processing.h>
#else
#include <webrtc/modules/audio_processing/include/audio_processing.h>
#define PALVANT_OLD_VOICE_PROCESSING
#endif

namespace palvant::media {

namespace {

using namespace webrtc;

constexpr int kBlock = kSpeechRate / 100; // the library takes 10 ms at a time
constexpr int kDelay = 80;                // roughly from mixing a sound to its echo; the library adjusts it
const StreamConfig kForm(kSpeechRate, 1);

#ifdef PALVANT_OLD_VOICE_PROCESSING
AudioProcessing *makeProcessing(const Microphone::Echo &echo) {
    Config config;
    config.Set(new ExtendedFilter(true));
    config.Set(new DelayAgnostic(true));
    config.Set(new ExperimentalAgc(false)); // it would change the volume of the device itself
    AudioProcessing *processing = AudioProcessing::Create(config);
    processing->high_pass_filter()->Enable(true);
    processing->noise_suppression()->set_level(NoiseSuppression::kHigh);
    processing->noise_suppression()->Enable(true);

    EchoCancellation &canceller = *processing->echo_cancellation();
    canceller.set_suppression_level(echo.nonLinear ? EchoCancellation::kModerateSuppression
                                                   : EchoCancellation::kLowSuppression);
    canceller.Enable(echo.isCancelled);

    GainControl &gain = *processing->gain_control();
    gain.set_mode(GainControl::kAdaptiveDigital);
    gain.set_target_level_dbfs(9);
    gain.set_compression_gain_db(9);
    gain.Enable(echo.autoGain);
    return processing;
}
#else
AudioProcessing *makeProcessing(const Microphone::Echo &echo) {
    AudioProcessing::Config config;
    config.high_pass_filter.enabled = true;
    config.noise_suppression = {.enabled = true, .level = config.noise_suppression.kHigh};
    config.echo_canceller.enabled = echo.isCancelled; // it decides by itself how much it removes
    auto &gain = config.gain_controller1;
    gain.enabled = echo.autoGain;
    gain.mode = gain.kAdaptiveDigital;
    gain.target_level_dbfs = 9;
    gain.compression_gain_db = 9;
    gain.analog_gain_controller.enabled = false; // it would change the volume of the device itself
    AudioProcessing *processing = AudioProcessingBuilder().Create();
    processing->ApplyConfig(config);
    return processing;
}
#endif

} // namespace

VoiceCleaner::VoiceCleaner(const Microphone::Echo &echo) : m_processing(makeProcessing(echo)) {}

VoiceCleaner::~VoiceCleaner() = default;

void VoiceCleaner::hear(const std::vector<float> &samples) {
    m_heard.insert(m_heard.end(), samples.begin(), samples.end());
    std::size_t done = 0;
    for (; done + kBlock <= m_heard.size(); done += kBlock) {
        float *block = m_heard.data() + done;
        m_processing->ProcessReverseStream(&block, kForm, kForm, &block);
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
        m_processing->ProcessStream(&channel, kForm, kForm, &channel);
        std::transform(samples.begin(), samples.end(), block, [](float sample) {
            return qint16(std::lround(std::clamp(sample * 32768, -32768.f, 32767.f)));
        });
    }
}

} // namespace palvant::media
