#include "modules/share/views/StreamVideoPlayer.h"

#include "core/PlayerType.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/record/RecordFacade.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/model/ResourceVO.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/views/VideoBar.h"
#include "platform/media/VideoDisplay.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/ScrubBar.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

namespace palvant::share {

static constexpr double onlyLive = -1; // asks for the live stream, and not for a recording of the same name
static constexpr double mostVolume = 2;
static constexpr double loading = 1000; // a video that is about to play has its first picture by then

StreamVideoPlayer::StreamVideoPlayer(std::shared_ptr<VideoShareArea> area, QWidget *parent)
    : QWidget(parent), m_area(std::move(area)), m_scroller(new QScrollArea),
      m_picture(new media::VideoDisplay), m_notice(new Label("muted")), m_soundOnly(new ImageEX("soundOnly")),
      m_bar(new VideoBar(mostVolume)) {
    m_scroller->setAlignment(Qt::AlignCenter);
    m_scroller->setFrameShape(QFrame::NoFrame);
    m_scroller->setFocusPolicy(Qt::NoFocus);
    m_scroller->setWidget(m_picture);
    m_picture->setAutoFillBackground(false);
    m_notice->setWordWrap(true);
    m_notice->setAlignment(Qt::AlignCenter);
    m_notice->hide();
    (new QVBoxLayout(m_picture))->addWidget(m_notice);
    m_scroller->viewport()->setAutoFillBackground(false);
    scrollByTouch(m_scroller);
    m_soundOnly->setFixedSize(dp(3 * theme::touch), dp(3 * theme::touch));
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(m_scroller, 1);
    column->addWidget(m_soundOnly, 1, Qt::AlignCenter);
    column->addWidget(m_bar);
    permissions::follow(this, {permissions::PermissionVO::SHARE_CONTENT_SHARING},
                        &StreamVideoPlayer::setControlPlayer);

    connect(m_bar->play, &QAbstractButton::clicked, this, [this] {
        if (m_area->finished) // the server plays a video again only after a jump
            PVAPI::shareSeek(m_area->id, 0);
        PVAPI::sharePlay(m_area->id);
    });
    connect(m_bar->pause, &QAbstractButton::clicked, this, [this] { PVAPI::sharePause(m_area->id); });
    connect(m_bar->scrubBar, &ScrubBar::sought, this,
            [this](double seconds) { PVAPI::shareSeek(m_area->id, seconds * 1000); });
    connect(m_bar->scrubBar, &QSlider::sliderPressed, &m_updateTimer, &Timer::stop);
    connect(m_bar->scrubBar, &QSlider::sliderReleased, &m_afterDrag, &Timer::start);
    connect(&m_afterDrag, &Timer::ticked, this, [this] {
        m_afterDrag.stop();
        m_updateTimer.start();
    });
    connect(m_bar, &VideoBar::volumeChange, this,
            [this](double volume) { m_stream->playback().setVolume(volume); });
    connect(&m_updateTimer, &Timer::ticked, this, &StreamVideoPlayer::showTime);
    start();
    connect(m_area.get(), &Record::fieldChanged, this, &StreamVideoPlayer::follow);
}

StreamVideoPlayer::~StreamVideoPlayer() {
    m_area->removeNS();
}

// --- The stream

QString StreamVideoPlayer::getName() const {
    const QString name = VideoShareArea::STREAM + m_area->id;
    if (PlayerType::isIOS())
        return name + "_videoIOs";
    const auto file = ModelsFacade::getResourceById(m_area->resource);
    const bool isMp4 = file && file->fileName->section('.', -1) == "mp4";
    return isMp4 ? "mp4:" + name : name;
}

void StreamVideoPlayer::start() {
    m_area->createNS();
    m_stream = m_area->netStream;
    m_picture->attach(&m_stream->playback());
    m_stream->playback().setVolume(m_bar->volume());
    connect(m_stream.get(), &NetStreamExtended::reported, this,
            [this](const rtmp::Status &status) { handle(status.code); });
    m_stream->name = VideoShareArea::STREAM + m_area->id;
    m_stream->setBufferTime(1);
    m_stream->play(getName(), onlyLive);
    m_updateTimer.start();
    if (PlayerType::isIOS()) {
        const auto takeSizes = [self = QPointer(this)](const std::shared_ptr<VideoMetadata> &sizes) {
            if (self && sizes)
                self->setStreamSizes(*sizes);
        };
        ShareModule::getInstance().controller()->getVideoMetaData(takeSizes, m_area->id, "videoIOs");
    } else {
        VideoMetadata sizes;
        sizes.width = m_area->width;
        sizes.height = m_area->height;
        setStreamSizes(sizes);
    }
    follow({});
}

void StreamVideoPlayer::handle(const QString &status) {
    if (PVAPI::recordGetSeeking() &&
        (status == "NetStream.Play.Start" || status == "NetStream.Play.StreamNotFound"))
        PVAPI::recordConfirmStreamPrepared(VideoShareArea::STREAM + m_area->id);
    if (status != "NetStream.Play.PublishNotify" || PlayerType::isDesktopReplay())
        return;
    // The server has published the stream anew, so it has to be played anew. Some servers send this status
    // also in answer to each play(). Without the following check, that would never end.
    const media::Player::Statistics now = m_stream->statistics();
    if (std::exchange(m_isRenewed, true) && now.audio.bytes + now.video.bytes == 0)
        return;
    m_stream->play(m_stream->name, onlyLive);
}

// --- Its time

// A paused video goes on from offsetTime. Somebody may have jumped there while it was paused.
void StreamVideoPlayer::follow(const QString &field) {
    if (field == m_area->offsetTime.name() && m_area->isPlaying)
        return m_updateTimer.start(); // the stream from the new position hasn't come yet
    m_bar->scrubBar->setLength(duration());
    m_bar->scrubBar->setTime(m_area->finished ? duration() : m_area->offsetTime / 1000.);
    showTime();
}

double StreamVideoPlayer::currentTime() const {
    if (PlayerType::isDesktopReplay())
        return m_area->finished ? duration() : std::min(m_stream->played(), duration());
    return std::min(m_area->offsetTime / 1000. + m_stream->played(), duration());
}

void StreamVideoPlayer::showTime() {
    m_bar->setPlaying(m_area->isPlaying && PVAPI::roomGoesOn());
    ScrubBar &bar = *m_bar->scrubBar;
    if (m_area->isPlaying || PlayerType::isDesktopReplay())
        bar.setTime(currentTime());
    m_bar->showTime(clockTime(bar.time()), clockTime(duration()));
    showNotice();
}

// Says why there is no picture.
void StreamVideoPlayer::showNotice() {
    if (m_area->isPlaying || !m_picture->frame().isNull())
        m_blackSince = {};
    else if (!m_blackSince)
        m_blackSince = Clock::now();
    m_notice->setText(text("share", m_area->finished         ? "videoEnded"
                                    : m_area->offsetTime > 0 ? "videoPaused"
                                                             : "videoNotBegun"));
    m_notice->setVisible(m_blackSince && Clock::now() >= *m_blackSince + loading);
}

// On a phone, nobody can control the video.
void StreamVideoPlayer::setControlPlayer(bool allowed) {
    m_bar->setAllowed(allowed && !PlayerType::isMobile());
}

// --- Its size

void StreamVideoPlayer::setStreamSizes(const VideoMetadata &sizes) {
    const bool isSeen = sizes.width > 1 && sizes.height > 1;
    m_size = {sizes.width, sizes.height};
    m_scroller->setVisible(isSeen);
    m_soundOnly->setVisible(!isSeen);
    if (isSeen)
        applyScale(m_scale);
}

void StreamVideoPlayer::setScale(double scale) {
    m_isFitted = false;
    applyScale(scale);
}

// At scale 1, a pixel of the video is a pixel of the screen.
void StreamVideoPlayer::applyScale(double scale) {
    scale = std::clamp(scale, MIN_SCALE, MAX_SCALE);
    const bool isNew = std::exchange(m_scale, scale) != scale;
    const QSize shown(int(m_size.width() * scale), int(m_size.height() * scale));
    m_picture->resize(shown / devicePixelRatioF());
    if (isNew)
        emit scaleChanged(scale);
}

void StreamVideoPlayer::fitVideo() {
    m_isFitted = true;
    fit();
}

void StreamVideoPlayer::fit() {
    if (m_size.isEmpty())
        return applyScale(1);
    const QSize room = m_scroller->size() * devicePixelRatioF();
    applyScale(double(m_size.scaled(room, Qt::KeepAspectRatio).height()) / m_size.height());
}

void StreamVideoPlayer::resizeEvent(QResizeEvent *) {
    layout()->activate(); // gives m_scroller its new size at once
    if (m_isFitted)
        fit();
}

} // namespace palvant::share
