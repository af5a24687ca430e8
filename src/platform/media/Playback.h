#pragma once

#include "platform/media/Frame.h"

#include <QObject>

namespace palvant::media {

// Sound and pictures, as the messages of a stream. The sound is heard by itself; each picture is handed over
// when it is due. Volume and mute last from one stream to the next.
class Playback : public QObject {
    Q_OBJECT

public:
    ~Playback() override;

    double volume() const { return m_volume; }
    void setVolume(double volume); // 1 leaves the sound as it is, 2 doubles it
    bool isMuted() const { return m_isMuted; }
    void setMuted(bool muted);

    const Frame &frame() const { return m_frame; } // the latest; null before the first one
    void setImageSize(QSize size);                 // in which the pictures are going to be painted

signals:
    void frameDue(const palvant::media::Frame &frame); // a null one: the picture has gone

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
