#include "core/streams/NetStreamExtended.h"

#include "core/PlayerType.h"
#include "core/streams/NetStreamEvent.h"
#include "lib/log/Guard.h"
#include "lib/log/alog.h"
#include "platform/rtmp/Connection.h"

namespace palvant {

NetStreamExtended::NetStreamExtended(rtmp::Connection *connection)
    : m_connection(connection), m_stream(connection), m_player(&m_stream),
      m_film(PlayerType::isDesktopReplay() ? std::make_unique<media::FilmPlayer>() : nullptr),
      m_publisher(&m_stream) {
    connect(this, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == playing.name())
            playingChanged();
    });
    connect(&m_stream, &rtmp::Stream::reported, this, &NetStreamExtended::handle);
    connect(&m_readyCheck, &Timer::ticked, this, &NetStreamExtended::checkReady);
    connect(&m_watch, &Timer::ticked, this, &NetStreamExtended::tick);
    m_watch.start();
}

NetStreamExtended::~NetStreamExtended() {
    clear();
}

media::Playback &NetStreamExtended::playback() {
    if (m_film)
        return *m_film;
    return m_player;
}

void NetStreamExtended::play(const QString &name, double start) {
    if (m_film)
        resume();
    else
        m_stream.play(name, start);
}

void NetStreamExtended::pause() {
    if (!m_film)
        return m_stream.pause();
    m_isWanted = false;
    m_film->pause();
}

void NetStreamExtended::resume() {
    if (!m_film)
        return m_stream.resume();
    m_isWanted = true;
    NetStreamEvent(NetStreamEvent::WANTED, this, name).dispatch();
}

void NetStreamExtended::seek(double seconds) {
    playing = false; // until the stream plays on from there
    m_pastTime = {};
    m_film ? m_film->seek(seconds) : m_stream.seek(seconds);
}

void NetStreamExtended::receiveAudio(bool receive) {
    m_film ? m_film->setMuted(!receive) : m_stream.receiveAudio(receive);
}

void NetStreamExtended::close() {
    m_isWanted = false;
    if (m_film)
        m_film->open({});
    m_stream.close();
    playing = false;
}

void NetStreamExtended::clear() {
    m_watch.stop();
    m_readyCheck.stop();
    m_resume = nullptr;
    close();
    m_publisher.setCamera(nullptr);
    m_publisher.setMicrophone(nullptr);
    data = nullptr;
}

void NetStreamExtended::handle(const rtmp::Status &status) {
    if (status.code == "NetStream.Play.Start")
        playing = false;
    else if (status.code == "NetStream.Unpause.Notify" && m_isHeld)
        checkReady();
    if (!name->isEmpty())
        NetStreamEvent(NetStreamEvent::CHANGED, this, name, status.code).dispatch();
    emit reported(status);
}

void NetStreamExtended::playingChanged() {
    if (playing) {
        m_playingSince = Clock::now();
        m_playedFrom = time();
    } else {
        m_pastTime = time();
    }
    if (!name->isEmpty())
        NetStreamEvent(NetStreamEvent::PLAYING_CHANGED, this, name).dispatch();
}

void NetStreamExtended::tick() {
    if (!guarded(u"NetStreamExtended", [this] { watch(); }))
        clear();
}

void NetStreamExtended::watch() {
    if (!m_film && (!m_connection || !m_connection->isConnected()))
        return clear();
    hasVideo = hasVideo || showsVideo();
    if (m_testTicks && (m_stream.bytes().video > 0 || ++*m_testTicks > 50)) {
        m_testTicks = {};
        clear();
        emit prepared(QString(name)); // this may delete the stream
        return;
    }
    if (PlayerType::isWeb() && !name->isEmpty() && data()->videoBufferLength > 2) {
        close();
        play(name);
    }
    data()->setData(m_player);
    if (m_isHeld)
        return;
    const double now = time();
    playing = m_pastTime && now > *m_pastTime && !invisible;
    m_pastTime = now;
    if (playing && PlayerType::isServerRecord())
        keepPace();
}

bool NetStreamExtended::showsVideo() const {
    if (PlayerType::isOnline())
        return true;
    return m_film ? !m_film->frame().isNull() : m_stream.bytes().video > 0;
}

void NetStreamExtended::keepPace() {
    const double lead = time() - m_playedFrom - (Clock::now() - m_playingSince) / 1000;
    if (lead <= 0.2 || ++m_count <= 2)
        return;
    m_count = 0;
    m_isHeld = true;
    alog::debug("NetStreamExtended", "Pause stream {0} for {1}s", {name(), lead});
    pause();
    m_resume = std::make_unique<Timer>(lead * 1000);
    connect(m_resume.get(), &Timer::ticked, this, [this] {
        m_resume->stop();
        alog::debug("NetStreamExtended", "Resume stream {0}", {name()});
        resume();
    });
    m_resume->start();
}

// After the stream was held back, it counts as playing when its time moves on, or at the fifth check.
void NetStreamExtended::checkReady() {
    m_readyCheck.stop();
    if (playing && time() <= m_pastTime && ++m_count <= 4)
        return m_readyCheck.start();
    m_count = 0;
    m_isHeld = false;
}

} // namespace palvant
