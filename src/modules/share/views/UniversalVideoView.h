#pragma once

#include "lib/clock/Clock.h"
#include "lib/clock/Sleep.h"
#include "modules/resources/ResourceWatch.h"
#include "modules/share/model/ExternalVideoShareArea.h"
#include "modules/share/views/HostedVideoPlayer.h"

#include <QPointer>
#include <QStackedLayout>
#include <QWidget>

namespace palvant::share {

class SimpleAreaView;
class UniversalVideoControls;
class VideoPlayer;

// A linked video: a film, or a clip of a video service. The controls only ask the server, and the player does
// what the server says.
class UniversalVideoView final : public QWidget, private IVideoPlayer {
    Q_OBJECT

public:
    explicit UniversalVideoView(std::shared_ptr<ExternalVideoShareArea> area, QWidget *parent = nullptr);
    ~UniversalVideoView() override;

private:
    void choose();
    void showFilm(const QString &source);
    void showClip(const HostedVideoPlayer::Service &service, const QString &id);
    void openClip(const HostedVideoPlayer::Service &service, const QString &id);
    void showPlayer(QWidget *player);
    void showNotice(const QString &notice);

    void join();
    bool shouldPlay() const; // false also while a replay is paused
    void follow(const QString &field);
    void recordStarted();
    void tellRecorder();
    void play() override;
    void pause() override;
    void seek(double seconds) override;
    void goOnFrom(double place); // in milliseconds
    void refresh();
    void compare();
    bool isEven() const;
    bool isOver(double place) const;
    void end();
    void fail(int code);
    int position(double ratio) const; // in milliseconds

    const std::shared_ptr<ExternalVideoShareArea> m_area;
    resources::ResourceWatch m_link;
    QStackedLayout *const m_content = new QStackedLayout; // a player, or a notice in its place
    QPointer<SimpleAreaView> m_notice;
    UniversalVideoControls *const m_controls;
    Timer m_timer{100};
    Timer m_nextTry{10'000}; // to reach the clip's service

    VideoPlayer *m_player = nullptr;
    HostedVideoPlayer *m_clip = nullptr; // the same player, if it plays a clip of a service
    QString m_youTubeId;                 // a recorder is told each change of this clip
    bool m_hasJoined = false;            // whether the player follows the room already
    // A clip loses time when it starts, and when it goes on after a break. When it has played evenly for a
    // while, it is compared with the room and corrected, once.
    std::optional<double> m_evenSince;
    bool m_isCorrected = false;
    double m_slept = Sleep::time(); // at the last look
};

} // namespace palvant::share
