#pragma once

#include "platform/media/Playback.h"

namespace palvant::media {

// Plays a film from a file or from the web. The film's time always goes on with the clock: when bytes come
// too late, the player leaves out what was due before they came.
class FilmPlayer final : public Playback {
    Q_OBJECT

public:
    explicit FilmPlayer(QObject *parent = nullptr);
    ~FilmPlayer() override;

    // The film then waits at its start. An empty source only closes the film that was open.
    void open(const QString &source);
    void play();
    void pause();
    void seek(double seconds);

    bool isPlaying() const;
    double time() const;     // in seconds, up to the end
    double duration() const; // 0 while it is not known

signals:
    void opened(); // now the duration is known
    void failed(); // there is no such film, or it can't be played

private:
    class Delivery;

    std::unique_ptr<Delivery> m_delivery;
};

} // namespace palvant::media
