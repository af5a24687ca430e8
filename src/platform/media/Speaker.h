#pragma once

#include "platform/media/DeviceClock.h"

#include <QObject>
#include <QThread>
#include <QTimer>

#include <mutex>
#include <vector>

namespace palvant::media {

class SoundOutput;

// Mixes all sound of the program, and plays it. If there is no device, the sound goes on at the same speed,
// but nobody hears it. Other threads may call the public functions.
class Speaker final : public QObject {
    Q_OBJECT

public:
    class Source {
    public:
        // Adds pairs of samples that are heard from that time on. It runs in the speaker's thread.
        virtual void mix(float *samples, int pairs, double time) = 0;

    protected:
        ~Source() = default;
    };

    static Speaker &instance();

    void add(Source *source);
    // After this, the speaker doesn't use the source any more. Some sources are deleted when the program has
    // ended the speaker already.
    static void remove(Source *source);

    // The mixed sound, as one channel of 16,000 samples a second. The microphone may record it as an echo,
    // which then has to be removed.
    static constexpr int kMixedRate = 16000;
    qint64 mixed() const; // samples so far, also those that the device still holds
    // From that sample up to now. Sets `sample` to where the next call has to go on.
    std::vector<float> mixedSince(qint64 &sample) const;

private:
    Speaker();
    ~Speaker() override;

    void wake();
    void open(double now);
    void close();
    void tick();
    void adapt(double now);
    void mix(int pairs);

    QThread m_thread;
    mutable std::mutex m_mutex;
    std::vector<Source *> m_sources;
    std::vector<float> m_latest; // mixed samples, in a ring
    qint64 m_mixed = 0;
    DeviceClock m_next; // when the next sample is heard

    // Only for its own thread.
    QTimer m_timer{this};
    std::unique_ptr<SoundOutput> m_device; // null: nobody hears the sound
    double m_tried = 0;                    // when the program last tried to open the device
    double m_written = 0;                  // when the device last took samples
    int m_buffer = 0;                      // so many milliseconds of sound wait for the device
    double m_adapted = 0;                  // when this was last changed, or the device ran out of sound
    double m_idle = 0;                     // since when there has been no source
    std::vector<float> m_mix;
    std::vector<qint16> m_samples; // the same sound in the form for the device
};

} // namespace palvant::media
