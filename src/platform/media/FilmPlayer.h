#pragma once

#include "platform/media/Playback.h"

namespace palvant::media {

// Plays a film from a file or from the web. Its time is the clock's: where bytes come too late, it goes on
// with what is due when they are there.
class FilmPlayer final : public Playback {
    Q_OBJECT

public:
    explicit FilmPlayer(QObject *parent = nullptr);
    ~FilmPlayer() override;

    void open(const QString &source); // it stands at its start; an empty one only ends the film before it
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
