#pragma once

#include "platform/media/Frame.h"

#include <QObject>

namespace palvant::media {

// Plays sound and pictures that come as the messages of a stream. It plays the sound itself, and emits each
// picture when it is due. The volume and the mute stay the same for the next stream.
class Playback : public QObject {
    Q_OBJECT

public:
    ~Playback() override;

    double volume() const { return m_volume; }
    void setVolume(double volume); // 1 leaves the sound as it is, 2 doubles it
    bool isMuted() const { return m_isMuted; }
    void setMuted(bool muted);

    const Frame &frame() const { return m_frame; } // the latest picture; null before the first one
    void setImageSize(QSize size);                 // in which the pictures are painted on the screen

signals:
    void frameDue(const palvant::media::Frame &frame); // a null frame: there is no picture any more

protected:
    class Output;

    explicit Playback(QObject *parent);

    void clear();

    const std::unique_ptr<Output> m_output;

private:
    void showLatest();
    void applyVolume();

    Frame m_frame;
    double m_volume = 1;
    bool m_isMuted = false;
};

} // namespace palvant::media
