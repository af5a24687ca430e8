#pragma once

#include "lib/clock/Clock.h"
#include "modules/share/views/VideoPlayer.h"

#include <QWidget>

namespace palvant {
class WebPage;
}

namespace palvant::share {

// A clip of a video service, in a web page that contains the service's own player. Commands can be given at
// any time: they wait until the player can take them. If the player starts by itself, it is stopped.
class HostedVideoPlayer final : public QWidget, public VideoPlayer {
    Q_OBJECT

public:
    // The name of the page that we have for a service, and the host from which the player in it comes.
    struct Service {
        QString name;
        QString host;
        QByteArray page() const;
    };
    static inline const Service YOUTUBE{"youtube", "www.youtube.com"};
    static inline const Service VIMEO{"vimeo", "player.vimeo.com"};

    HostedVideoPlayer(const Service &service, const QString &clip, double startSeconds,
                      QWidget *parent = nullptr);
    // With a given page, in place of the one that we have for the service.
    HostedVideoPlayer(const QByteArray &page, const QString &host, const QString &clip, double startSeconds,
                      QWidget *parent = nullptr);

    bool isThere() const { return m_page; } // false if this device has nothing that could show the page
    bool hasError() const { return m_hasError; }

    void play() override;
    void pause() override;
    void seek(double seconds) override;
    void setVolume(double volume) override; // is multiplied with the volume of the whole program
    double currentTime() const override;
    double duration() const override { return m_duration; }
    double loadedRatio() const override { return m_loaded; }
    // "unstarted", "ended", "playing", "paused", "buffering" or "video cued".
    const QString &playerState() const { return m_state; }

signals:
    void ready(); // the clip stands at its start
    void stateChange();
    void unreachable();         // the service can't be reached now
    void playerError(int code); // the service's own code, or 0 if the error has none

private:
    void handle(const QString &message);
    void handle(const QVariantMap &message);
    void begin();
    void changeState(int state);
    void run(const QString &command, const QVariantList &values = {});
    void applyVolume();
    bool isUsable() const { return m_isReady && !m_hasError; }
    void applyWaiting();

    const QString m_clip;
    const double m_start;
    WebPage *const m_page;
    bool m_isReady = false;
    bool m_hasError = false; // until the player reports a state again
    QString m_state = "unstarted";
    bool m_isPlaying = false; // whether the player was told to play
    double m_volume = 1;

    // What the player has reported last, and when.
    double m_time = 0;
    double m_reported = 0;
    double m_duration = 0;
    double m_loaded = 0;

    bool m_toPlay = false;
    std::optional<double> m_toSeek;
    bool m_toPause = false;
};

} // namespace palvant::share
