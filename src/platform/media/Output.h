#pragma once

#include "platform/media/Meter.h"
#include "platform/media/PictureTrack.h"
#include "platform/media/Playback.h"
#include "platform/media/SoundTrack.h"
#include "platform/media/Speaker.h"
#include "platform/media/Worker.h"

namespace palvant::media {

// The part of a playback that works outside the event thread: the speaker asks it for sound, and a worker
// decodes pictures.
class Playback::Output final : public Speaker::Source {
public:
    explicit Output(Playback *playback) : m_playback(playback) {}
    ~Output();

    Timeline timeline;
    SoundTrack sound{timeline};
    PictureTrack pictures{timeline};
    std::atomic<float> volume = 1;
    Meter shown;

    // Only one thread may call these functions at a time.
    void addSound(const QByteArray &message, double moment);
    void addPicture(const QByteArray &message, double moment);
    void wake() { m_worker.wake(); } // call this after adding to `pictures` directly
    void clear();

    Frame takeLatest();
    void setImageSize(QSize size);

private:
    void mix(float *samples, int pairs, double time) override { sound.mix(samples, pairs, time, volume); }
    std::optional<double> work();

    Playback *const m_playback;
    bool m_sounds = false; // whether the speaker asks this object for sound

    std::mutex m_mutex;
    QSize m_imageSize;
    std::optional<Frame> m_latest; // on its way to the event thread

    Worker m_worker{[this] { return work(); }};
};

} // namespace palvant::media
