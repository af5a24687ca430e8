#include "modules/share/model/ExternalVideoShareArea.h"

#include "core/PlayerType.h"
#include "lib/clock/Clock.h"
#include "lib/clock/Sleep.h"
#include "modules/record/RecordFacade.h"

namespace palvant::share {

static double roomTime() {
    return Clock::now() + Sleep::time();
}

double ExternalVideoShareArea::place() const {
    if (PlayerType::isReplay())
        return playing ? placeInReplay(PVAPI::recordGetTime()) : seekPosition;
    return playing ? m_place + roomTime() - m_since : m_place;
}

void ExternalVideoShareArea::setPlace(double place) {
    m_place = place;
    m_since = roomTime();
}

// --- What the server says

void ExternalVideoShareArea::start(double time) {
    setPlace(place());
    if (!playing)
        m_recordTime = time;
    playing = false;
    playing = true;
}

void ExternalVideoShareArea::stop(double time) {
    setPlace(place());
    const double played = playing ? time - m_recordTime : 0;
    m_recordTime = time;
    playing = false;
    // A recording may contain any time, also an impossible one.
    seekPosition = int(std::clamp<double>(seekPosition + played, 0, std::numeric_limits<int>::max()));
}

void ExternalVideoShareArea::moveTo(int position, double time) {
    setPlace(position);
    m_recordTime = time;
    if (seekPosition == position)
        seekPosition = position + 10;
    seekPosition = position;
}

// --- In a replay

void ExternalVideoShareArea::play() {
    if (m_player)
        m_player->play();
    else
        m_toPlay = true;
}

void ExternalVideoShareArea::pause() {
    if (m_player)
        m_player->pause();
    else
        m_toPause = true;
}

void ExternalVideoShareArea::seek(double seconds) {
    if (m_player)
        m_player->seek(seconds);
    else
        m_toSeek = seconds;
}

void ExternalVideoShareArea::setPlayer(IVideoPlayer *player) {
    m_player = player;
    if (!player)
        return;
    if (std::exchange(m_toPlay, false))
        play();
    if (const auto seconds = std::exchange(m_toSeek, {}))
        seek(*seconds);
    if (std::exchange(m_toPause, false))
        pause();
}

// --- On the wire

void ExternalVideoShareArea::update(const AbstractShareArea &other) {
    AbstractShareArea::update(other);
    const auto &video = static_cast<const ExternalVideoShareArea &>(other);
    // The server may send again what is known already. Only when a replay begins again, this is applied.
    if (playing == video.playing && seekPosition == video.seekPosition &&
        (video.m_recordTime > 0 || !PlayerType::isReplay()))
        return;
    m_place = video.m_place;
    m_since = video.m_since;
    m_recordTime = video.m_recordTime;
    playing = video.playing;
    seekPosition = video.seekPosition;
}

void ExternalVideoShareArea::write(ParamsReader &out) const {
    AbstractShareArea::write(out);
    out.write(resourceId);
    out.write(playing);
    out.write(seekPosition);
}

void ExternalVideoShareArea::read(ParamsReader &in) {
    AbstractShareArea::read(in);
    in.read(resourceId);
    in.read(playing);
    in.read(seekPosition);
    setPlace(seekPosition);
}

} // namespace palvant::share
