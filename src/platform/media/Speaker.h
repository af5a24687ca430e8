#pragma once

#include "platform/media/DeviceClock.h"

#include <QAudioDevice>
#include <QObject>
#include <QThread>
#include <QTimer>

#include <mutex>
#include <vector>

class QAudioSink;
class QIODevice;

namespace palvant::media {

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

    // What has been heard lately and is heard next, one channel of 16,000 samples a second: it may come back
    // through the microphone.
    static constexpr int kHeardRate = 16000;
    qint64 heardAt(double time) const; // the number of the sample
    void readHeard(qint64 first, float *samples, int count) const;

private:
    Speaker();
    ~Speaker() override;

    QAudioDevice device() const;
    void wake();
    void open();
    void close();
    void tick();
    void mix(int pairs);

    QThread m_thread;
    mutable std::mutex m_mutex;
    std::vector<Source *> m_sources;
    std::vector<float> m_heard; // the latest ones, in a ring
    qint64 m_heardEnd = 0;
    DeviceClock m_next; // when the next sample is heard

    // Of its own thread.
    QTimer m_timer{this};
    QAudioDevice m_device;
    std::unique_ptr<QAudioSink> m_sink; // none: nobody hears it
    QIODevice *m_out = nullptr;         // to the device
    std::vector<float> m_mix;
    std::vector<qint16> m_bytes; // the same, as the device takes it
    qint64 m_written = 0;        // pairs, since it was opened
    double m_idle = 0;           // since when
};

} // namespace palvant::media
