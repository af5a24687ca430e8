#include "modules/share/views/UniversalVideoView.h"

#include "core/PlayerType.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/texts/Resource.h"
#include "lib/utils/URL.h"
#include "modules/permissions/AccessRules.h"
#include "modules/record/RecordFacade.h"
#include "modules/record/RecorderEvent.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/views/HostedVideoPlayer.h"
#include "modules/share/views/LocalFilesVideoPlayer.h"
#include "modules/share/views/SimpleAreaView.h"
#include "modules/share/views/UniversalVideoControls.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

namespace palvant::share {

using permissions::PermissionVO;
using record::RecorderEvent;
using resources::ResourceVO;

// Milliseconds.
static constexpr double evenPlay = 1000; // only after a clip has played for so long, its time is reliable
static constexpr double mostApart = 300; // the clip may differ from the room's position by this much

UniversalVideoView::UniversalVideoView(std::shared_ptr<ExternalVideoShareArea> area, QWidget *parent)
    : QWidget(parent), m_area(std::move(area)), m_controls(new UniversalVideoControls) {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(m_content, 1);
    column->addWidget(m_controls);
    m_controls->hide();
    permissions::follow(m_controls, {PermissionVO::SHARE_CONTENT_SHARING}, &VideoBar::setAllowed);
    connect(m_controls, &UniversalVideoControls::playVideo, this,
            [this] { PVAPI::sharePlayExternal(m_area->id); });
    connect(m_controls, &UniversalVideoControls::pauseVideo, this,
            [this](double ratio) { PVAPI::sharePauseExternal(m_area->id, position(ratio)); });
    connect(m_controls, &UniversalVideoControls::seekToVideo, this,
            [this](double ratio) { PVAPI::shareSeekExternal(m_area->id, position(ratio)); });
    connect(m_controls, &UniversalVideoControls::endVideo, this, &UniversalVideoView::end);
    connect(m_controls, &VideoBar::volumeChange, this,
            [this](double volume) { m_player->setVolume(volume); });
    connect(&m_timer, &Timer::ticked, this, &UniversalVideoView::refresh);
    connect(m_area.get(), &Record::fieldChanged, this, &UniversalVideoView::follow);
    connect(&m_link, &resources::ResourceWatch::changed, this, &UniversalVideoView::choose);
    m_link.watch(m_area->resourceId);
    StaticDispatcher::instance().subscribe(RecorderEvent::RECORD_STARTED, this,
                                           &UniversalVideoView::recordStarted);
}

UniversalVideoView::~UniversalVideoView() {
    m_area->setPlayer(nullptr);
}

// --- The player

// Chooses the player by the link, as soon as the server has sent it. A recording may have a copy of the film.
void UniversalVideoView::choose() {
    ResourceVO &link = *m_link.resource();
    const bool isVimeo = link.isVimeoURL(); // may change the link, which calls this function again
    if (m_content->count() > 0)
        return;
    if (link.isYouTubeUrl()) {
        static const QRegularExpression id("^[A-Za-z0-9_-]{11}$");
        const QString clip = link.youTubeIdByPath();
        if (id.match(clip).hasMatch())
            showClip(HostedVideoPlayer::YOUTUBE, clip);
        else
            showNotice(text("share", "noClipInLink"));
    } else if (link.isImbaURL()) {
        showNotice(text("share", "clipOnlyInBrowser"));
    } else if (isVimeo) {
        showClip(HostedVideoPlayer::VIMEO, QString::number(link.vimeoClipId()));
    } else {
        const QString copy = PVAPI::getFilePathFromFilesDirectory(link.convertedFileName);
        const bool isElsewhere = copy.isEmpty() && isWebLink(QUrl(link.path()));
        const QString source = isElsewhere ? link.path() : PVAPI::shareGetSource(link);
        // Only the films of a recording can be on this computer.
        if (isWebLink(QUrl(source)) || PlayerType::isDesktopReplay())
            showFilm(source);
        else
            showNotice(text("share", "filmCantBePlayed"));
    }
}

void UniversalVideoView::showFilm(const QString &source) {
    auto *film = new LocalFilesVideoPlayer(
        isWebLink(QUrl(source)) ? QString(URL::toRequest(source).toEncoded()) : source);
    m_player = film;
    m_content->addWidget(film);
    connect(film, &LocalFilesVideoPlayer::failed, this,
            [this] { showNotice(text("share", "filmCantBePlayed")); });
    showPlayer(film);
    join();
}

// A recording may also contain a copy of the clip.
void UniversalVideoView::showClip(const HostedVideoPlayer::Service &service, const QString &id) {
    if (service.name == HostedVideoPlayer::YOUTUBE.name)
        m_youTubeId = id;
    RecorderEvent(RecorderEvent::RECORD_SAVE_INFO, '*' + id + " *" + service.name).dispatch();
    const QString copy = PVAPI::getFilePathFromFilesDirectory(id + ".mp4");
    if (!copy.isEmpty())
        return showFilm(copy);
    connect(&m_nextTry, &Timer::ticked, this, [this, service, id] {
        if (!isVisible()) // in a tab that nobody looks at; each try starts another process
            return;
        m_nextTry.stop();
        delete m_clip;
        openClip(service, id);
    });
    openClip(service, id);
}

void UniversalVideoView::openClip(const HostedVideoPlayer::Service &service, const QString &id) {
    auto *clip = new HostedVideoPlayer(service, id, m_area->seekPosition / 1000., this);
    if (!clip->isThere()) {
        delete clip;
        return showNotice(text("share", "clipOnlyInBrowser"));
    }
    m_player = m_clip = clip;
    m_content->addWidget(clip);
    connect(clip, &HostedVideoPlayer::unreachable, this, [this] {
        showNotice(text("share", "clipUnreachable"));
        m_nextTry.start();
    });
    connect(clip, &HostedVideoPlayer::ready, this, [this] {
        if (!m_clip->hasError())
            showPlayer(m_clip);
        join();
    });
    connect(clip, &HostedVideoPlayer::playerError, this, &UniversalVideoView::fail);
    connect(clip, &HostedVideoPlayer::stateChange, this, [this] {
        if (isEven())
            m_isCorrected = false; // the clip has stalled
        m_evenSince = {};
        tellRecorder();
    });
    if (!m_notice)
        showPlayer(clip);
}

void UniversalVideoView::showPlayer(QWidget *player) {
    delete m_notice;
    m_content->setCurrentWidget(player);
    m_player->setVolume(m_controls->volume());
    m_controls->show();
    m_timer.start();
}

// Shows a notice in the place of the player, with a button that opens the video in the browser.
void UniversalVideoView::showNotice(const QString &notice) {
    delete m_notice;
    m_notice = new SimpleAreaView(notice);
    const QUrl link(m_link.resource()->path);
    if (isWebLink(link)) {
        auto *open = new Button("greyButton", text("share", "openInBrowser"));
        connect(open, &QAbstractButton::clicked, this, [link] { openWebLink(link); });
        m_notice->add(open);
    }
    m_content->setCurrentIndex(m_content->addWidget(m_notice));
    m_controls->hide();
}

void UniversalVideoView::fail(int code) {
    static const QHash<int, QString> reasons{
        {2, "uniAlert2"}, {100, "uniAlert100"}, {101, "uniAlert101150"}, {150, "uniAlert101150"}};
    showNotice(text("share", reasons.value(code, "clipOnlyInBrowser")));
}

// --- In step with the room

void UniversalVideoView::join() {
    m_hasJoined = true;
    m_area->setPlayer(this);
    goOnFrom(m_area->place());
}

bool UniversalVideoView::shouldPlay() const {
    return m_area->playing && PVAPI::roomGoesOn();
}

void UniversalVideoView::recordStarted() {
    if (m_clip && m_clip->playerState() == "playing")
        tellRecorder();
}

void UniversalVideoView::tellRecorder() {
    static const QStringList told{"playing", "paused", "unstarted", "buffering", "ended"};
    if (m_clip && !m_youTubeId.isEmpty() && told.contains(m_clip->playerState()))
        RecorderEvent(RecorderEvent::RECORDER_COMMAND, "_YoutubeData *" + m_youTubeId + " *" +
                                                           m_clip->playerState() + " *" +
                                                           QString::number(m_clip->currentTime()))
            .dispatch();
}

void UniversalVideoView::follow(const QString &field) {
    if (!m_hasJoined)
        return;
    if (field == m_area->seekPosition.name()) {
        goOnFrom(m_area->seekPosition);
    } else if (field == m_area->playing.name()) {
        shouldPlay() ? play() : pause();
    }
}

// A video that has ended must stay at its end, but play() would make some players begin again.
void UniversalVideoView::play() {
    if (isOver(m_area->place()))
        return;
    m_isCorrected = false;
    m_player->play();
    m_controls->setControlButtonVisible(true);
}

void UniversalVideoView::pause() {
    m_player->pause();
    m_controls->setControlButtonVisible(false);
}

void UniversalVideoView::seek(double seconds) {
    m_isCorrected = false;
    m_player->seek(seconds);
}

void UniversalVideoView::goOnFrom(double place) {
    seek(place / 1000);
    if (shouldPlay() && !isOver(place))
        play();
}

bool UniversalVideoView::isOver(double place) const {
    const double end = std::floor(m_player->duration() * 1000);
    return end > 0 && place >= end;
}

void UniversalVideoView::refresh() {
    const double slept = Sleep::time();
    if (std::exchange(m_slept, slept) != slept && shouldPlay())
        goOnFrom(m_area->place()); // the room has watched on meanwhile
    m_controls->setTimes(m_player->currentTime(), m_player->duration(), m_player->loadedRatio());
    if (m_clip && m_area->playing)
        compare();
}

void UniversalVideoView::compare() {
    if (m_clip->playerState() != "playing")
        return;
    m_evenSince = m_evenSince.value_or(Clock::now());
    const bool isOver = this->isOver(m_area->place());
    if (!isOver && (m_isCorrected || !isEven()))
        return;
    m_isCorrected = true;
    const double place = isOver ? m_clip->duration() * 1000 : m_area->place();
    if (std::abs(place - m_clip->currentTime() * 1000) <= mostApart)
        return;
    m_clip->seek(place / 1000);
    m_evenSince = {};
}

bool UniversalVideoView::isEven() const {
    return m_evenSince && Clock::now() >= *m_evenSince + evenPlay;
}

void UniversalVideoView::end() {
    m_player->pause();
    if (m_clip)
        m_area->seekPosition = int(m_clip->currentTime() * 1000);
}

int UniversalVideoView::position(double ratio) const {
    const double length = m_player->duration();
    return int(length > 0 ? std::lround(length * ratio * 1000) : m_area->place());
}

} // namespace palvant::share
