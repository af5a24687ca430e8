#include "modules/share/views/HostedVideoPlayer.h"

#include "lib/log/LogUtil.h"
#include "platform/media/MasterVolume.h"
#include "platform/web/WebPage.h"

namespace palvant::share {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.modules.share.view.HostedVideoPlayer");

constexpr int kPause = 150; // a new clip takes commands only after this time, in milliseconds

QString nameOf(int state) {
    static const QHash<int, QString> names{{-1, "unstarted"}, {0, "ended"},     {1, "playing"},
                                           {2, "paused"},     {3, "buffering"}, {5, "video cued"}};
    return names.value(state);
}

} // namespace

QByteArray HostedVideoPlayer::Service::page() const {
    QFile file(":/assets/players/" + name + ".html");
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

HostedVideoPlayer::HostedVideoPlayer(const Service &service, const QString &clip, double startSeconds,
                                     QWidget *parent)
    : HostedVideoPlayer(service.page(), service.host, clip, startSeconds, parent) {}

HostedVideoPlayer::HostedVideoPlayer(const QByteArray &page, const QString &host, const QString &clip,
                                     double startSeconds, QWidget *parent)
    : QWidget(parent), m_clip(clip), m_start(startSeconds),
      m_page(WebPage::make(this, page, host, [this](const QString &message) { handle(message); })) {
    connect(&media::MasterVolume::instance(), &media::MasterVolume::volumeChanged, this,
            &HostedVideoPlayer::applyVolume);
}

// --- Commands for the player

void HostedVideoPlayer::play() {
    log.debug("{0} play. Current time={1}", m_clip, currentTime());
    if (!isUsable()) {
        m_toPlay = true;
        return;
    }
    m_isPlaying = true;
    run("play");
}

void HostedVideoPlayer::pause() {
    log.debug("{0} pause. Current time={1}", m_clip, currentTime());
    if (!isUsable()) {
        m_toPause = true;
        return;
    }
    m_isPlaying = false;
    run("pause");
}

void HostedVideoPlayer::seek(double seconds) {
    log.debug("{0} seek {1}", m_clip, seconds);
    if (!isUsable()) {
        m_toSeek = seconds;
        return;
    }
    if (m_duration > 0 && seconds >= m_duration) {
        seconds = m_duration;
        m_isPlaying = false;
    }
    if (seconds == currentTime())
        return;
    run("seek", {seconds});
    m_time = seconds;
    m_reported = Clock::now();
    if (!m_isPlaying) // seeking starts a clip that hasn't played yet
        run("pause");
}

// The pause comes last, in whatever order the commands were given.
void HostedVideoPlayer::applyWaiting() {
    if (!isUsable())
        return;
    if (std::exchange(m_toPlay, false))
        play();
    if (const auto seconds = std::exchange(m_toSeek, {}))
        seek(*seconds);
    if (std::exchange(m_toPause, false))
        pause();
}

void HostedVideoPlayer::setVolume(double volume) {
    m_volume = std::clamp(volume, 0., 1.);
    applyVolume();
}

void HostedVideoPlayer::applyVolume() {
    if (m_isReady)
        run("setVolume", {m_volume * media::MasterVolume::instance().volume()});
}

void HostedVideoPlayer::run(const QString &command, const QVariantList &values) {
    if (m_page)
        m_page->run("player." + command + "(..." +
                    QJsonDocument(QJsonArray::fromVariantList(values)).toJson(QJsonDocument::Compact) + ')');
}

// --- What the player says

double HostedVideoPlayer::currentTime() const {
    const double time = m_time + (m_state == "playing" ? (Clock::now() - m_reported) / 1000 : 0);
    return m_duration > 0 ? std::min(time, m_duration) : time;
}

void HostedVideoPlayer::handle(const QString &message) {
    handle(QJsonDocument::fromJson(message.toUtf8()).object().toVariantMap());
}

void HostedVideoPlayer::handle(const QVariantMap &message) {
    const QString event = message["event"].toString();
    if (event == "ready") {
        run("load", {m_clip, m_start});
    } else if (event == "cued") {
        QTimer::singleShot(kPause, this, &HostedVideoPlayer::begin);
    } else if (event == "time") {
        m_time = message["time"].toDouble();
        m_reported = Clock::now();
        m_duration = message["duration"].toDouble();
        m_loaded = message["loaded"].toDouble();
    } else if (event == "state") {
        changeState(message["state"].toInt());
    } else if (event == "unreachable") {
        log.debug("{0} Player unreachable", m_clip);
        emit unreachable();
    } else if (event == "error") {
        const int code = message["code"].toInt();
        log.debug("{0} Player error. {1}", m_clip,
                  code ? QString::number(code) : message["message"].toString());
        m_hasError = true;
        emit playerError(code);
    }
}

void HostedVideoPlayer::begin() {
    log.debug("{0} Player ready. {1}", m_clip, m_duration);
    m_isReady = true;
    applyVolume();
    applyWaiting();
    emit ready();
}

void HostedVideoPlayer::changeState(int state) {
    m_time = currentTime();
    m_reported = Clock::now();
    m_state = nameOf(state);
    log.debug("{0} onPlayerStateChange {1}: {2}", m_clip, state, m_state);
    if (std::exchange(m_hasError, false))
        applyWaiting();
    emit stateChange();
    if (m_state == "playing" && !m_isPlaying) {
        log.debug("{0} wanted to start when it is not needed! Stopping it...", m_clip);
        run("pause");
    }
}

} // namespace palvant::share
