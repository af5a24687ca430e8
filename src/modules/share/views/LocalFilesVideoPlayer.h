#pragma once

#include "modules/share/views/VideoPlayer.h"
#include "platform/media/FilmPlayer.h"
#include "platform/media/VideoDisplay.h"

namespace palvant::share {

// Plays a video file, from the room's files or from this computer.
class LocalFilesVideoPlayer final : public media::VideoDisplay, public VideoPlayer {
    Q_OBJECT

public:
    explicit LocalFilesVideoPlayer(const QString &source) {
        attach(&m_film);
        connect(&m_film, &media::FilmPlayer::failed, this, &LocalFilesVideoPlayer::failed);
        m_film.open(source);
    }

    void play() override { m_film.play(); }
    void pause() override { m_film.pause(); }
    void seek(double seconds) override { m_film.seek(seconds); }
    double currentTime() const override { return m_film.time(); }
    double duration() const override { return m_film.duration(); }
    void setVolume(double volume) override { m_film.setVolume(volume); }

signals:
    void failed(); // there is no such file, or it can't be played

private:
    media::FilmPlayer m_film;
};

} // namespace palvant::share
