#pragma once

#include "platform/media/DeviceClock.h"

#include <QObject>
#include <QThread>
#include <QTimer>

#include <mutex>
#include <vector>

namespace palvant::media {

class SoundOutput;

// All sound of meetings comes together here, and is heard. Without a device it is played to nobody, at the
// same speed. Everybody but its own thread only uses what is public.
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
    void remove(Source *source); // it is not in use when this returns

    // What all of it comes to, one channel of 16,000 samples a second: it may come back through the
    // microphone.
    static constexpr int kMixedRate = 16000;
    qint64 mixed() const; // samples so far, also those that the device still holds
    std::vector<float> mixedSince(qint64 &sample) const; // up to now, where the next call goes on

private:
    Speaker();
    ~Speaker() override;

    void wake();
    void open(double now);
    void close();
    void tick();
    void mix(int pairs);

    QThread m_thread;
    mutable std::mutex m_mutex;
    std::vector<Source *> m_sources;
    std::vector<float> m_latest; // mixed samples, in a ring
    qint64 m_mixed = 0;
    DeviceClock m_next; // when the next sample is heard

    // Of its own thread.
    QTimer m_timer{this};
    std::unique_ptr<SoundOutput> m_device; // none: nobody hears it
    double m_tried = 0;                    // when it was last to be opened
    double m_written = 0;                  // when it last took samples
    double m_idle = 0;                     // since when
    std::vector<float> m_mix;
    std::vector<qint16> m_samples; // the same, as the device takes it
};

} // namespace palvant::media
