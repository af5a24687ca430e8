#pragma once

#include "platform/media/Meter.h"
#include "platform/media/PictureTrack.h"
#include "platform/media/Playback.h"
#include "platform/media/SoundTrack.h"
#include "platform/media/Speaker.h"
#include "platform/media/Worker.h"

namespace palvant::media {

// What happens outside the event thread: the speaker asks for sound, and a worker decodes pictures.
class Playback::Output final : public Speaker::Source {
public:
    explicit Output(Playback *playback) : m_playback(playback) {}
    ~Output();

    Timeline timeline;
    SoundTrack sound{timeline};
    PictureTrack pictures{timeline};
    std::atomic<float> volume = 1;
    Meter shown;

    // Of one thread.
    void addSound(const QByteArray &message, double moment);
    void addPicture(const QByteArray &message, double moment);
    void wake() { m_worker.wake(); } // for pictures that were added by themselves
    void clear();

    Frame takeLatest();
    void setImageSize(QSize size);

private:
    void mix(float *samples, int pairs, double time) override { sound.mix(samples, pairs, time, volume); }
    std::optional<double> work();

    Playback *const m_playback;
    bool m_sounds = false;

    std::mutex m_mutex;
    QSize m_imageSize;
    std::optional<Frame> m_latest; // on its way to the event thread

    Worker m_worker{[this] { return work(); }};
};

} // namespace palvant::media
