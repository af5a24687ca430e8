#pragma once

#include "lib/clock/Clock.h"
#include "modules/share/views/VideoPlayer.h"

#include <QWidget>

namespace palvant {
class WebPage;
}

namespace palvant::share {

// A clip of a video service, in a web page that holds the service's own player. Commands may come at any
// time: they wait until the player can take them. It never plays unasked.
class HostedVideoPlayer final : public QWidget, public VideoPlayer {
    Q_OBJECT

public:
    // What the page of a service is called, and where its frame comes from.
    struct Service {
        QString name;
        QString host;
        QByteArray page() const;
    };
    static inline const Service YOUTUBE{"youtube", "www.youtube.com"};
    static inline const Service VIMEO{"vimeo", "player.vimeo.com"};

    HostedVideoPlayer(const Service &service, const QString &clip, double startSeconds,
                      QWidget *parent = nullptr);
    // With another page.
    HostedVideoPlayer(const QByteArray &page, const QString &host, const QString &clip, double startSeconds,
                      QWidget *parent = nullptr);

    bool isThere() const { return m_page; } // or there is nothing that could show a page
    bool hasError() const { return m_hasError; }

    void play() override;
    void pause() override;
    void seek(double seconds) override;
    void setVolume(double volume) override; // times that of the whole program
    double currentTime() const override;
    double duration() const override { return m_duration; }
    double loadedRatio() const override { return m_loaded; }
    // "unstarted", "ended", "playing", "paused", "buffering" or "video cued".
    const QString &playerState() const { return m_state; }

signals:
    void ready(); // the clip stands at its start
    void stateChange();
    void unreachable();         // the service, at this moment
    void playerError(int code); // the service's own; 0: it has none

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
    bool m_isPlaying = false; // as it was asked to
    double m_volume = 1;

    // What it reported last, and when.
    double m_time = 0;
    double m_reported = 0;
    double m_duration = 0;
    double m_loaded = 0;

    bool m_toPlay = false;
    std::optional<double> m_toSeek;
    bool m_toPause = false;
};

} // namespace palvant::share
