#include "modules/conference/views/SimpleBroadcastingRenderer.h"

#include "core/PlayerType.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/media/VideoDisplay.h"
#include "platform/widgets/ForeignPicture.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant::conference {

using userslist::UserVO;

static constexpr int captionHeight = 52;
static constexpr int h264 = 7;         // the codec's number in a stream
static constexpr double onlyLive = -1; // don't play a recording of the same name

// Lies over the picture, and shows the name and whether the participant can be heard. If the picture stands
// still, the caption darkens it.
class SimpleBroadcastingRenderer::Caption final : public QWidget {
public:
    explicit Caption(QWidget *parent) : QWidget(parent) { setAttribute(Qt::WA_TransparentForMouseEvents); }

    QString name;
    QColor color;
    QString microphone; // the style of its picture; empty in a free place
    bool isStill = false;

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        if (isStill)
            painter.fillRect(rect(), theme::shade);
        const int side = microphone.isEmpty() ? 0 : dp(theme::iconSmall);
        const int padding = dp(theme::gap);
        const int gap = side && !name.isEmpty() ? dp(theme::gapSmall) : 0;
        const QFont font = theme::font();
        const int room = width() - 2 * dp(theme::gapSmall) - 2 * padding - side - gap;
        const QString line = QFontMetrics(font).elidedText(name.simplified(), Qt::ElideRight, room);
        const int textWidth = theme::widthOf(line, font);
        const QRect whole =
            rect().adjusted(dp(theme::gapSmall), 0, -dp(theme::gapSmall), -dp(theme::gapSmall));
        const Qt::Alignment corner = side ? Qt::AlignLeft | Qt::AlignBottom : Qt::AlignCenter;
        const QRect place = QStyle::alignedRect(
            layoutDirection(), corner, {2 * padding + side + gap + textWidth, dp(captionHeight)}, whole);
        const QRect content = place.adjusted(padding, 0, -padding, 0);
        if (side) {
            paintPanel(painter, place, theme::shade, theme::radiusSmall);
            const Style &style = styleOf(microphone);
            painter.drawPixmap(QStyle::alignedRect(layoutDirection(), Qt::AlignLeft | Qt::AlignVCenter,
                                                   {side, side}, content),
                               picture(style.imageSource, style.color, {side, side}, devicePixelRatioF()));
        }
        painter.setFont(font);
        painter.setPen(color);
        painter.drawText(QStyle::alignedRect(layoutDirection(), Qt::AlignRight | Qt::AlignVCenter,
                                             {textWidth, content.height()}, content),
                         Qt::AlignVCenter | Qt::TextSingleLine, line);
    }
};

SimpleBroadcastingRenderer::SimpleBroadcastingRenderer(const std::shared_ptr<TranslationVO> &data,
                                                       QWidget *parent)
    : QWidget(parent), m_model(*ConferenceModule::getInstance().model()),
      videoDisplay(new media::VideoDisplay(this)), m_caption(new Caption(this)) {
    connect(&m_timer, &Timer::ticked, this, &SimpleBroadcastingRenderer::tick);
    connect(&m_patience, &Timer::ticked, this, [this] {
        const auto stream = m_data->netStream();
        m_patience.stop();
        const bool isAwaited = !videoDisplay->isHidden(); // the camera may be off again, or not be received
        if (isAwaited && (!stream || stream->statistics().video.bytes <= m_before))
            startVideo();
    });
    connect(videoDisplay, &media::VideoDisplay::frameSizeChanged, this, qOverload<>(&QWidget::update));
    connect(&TranslationSettingsManager::instance(), &TranslationSettingsManager::cameraChanged, this,
            &SimpleBroadcastingRenderer::attachOwnCamera);
    connect(&m_model, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_model.translatingVideo.name() || field == m_model.askedVideo.name())
            attachOwnCamera();
        else if (field == m_model.translatingAudio.name() || field == m_model.askedAudio.name())
            showState();
    });
    // A participant who comes back has a new record.
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this,
            &SimpleBroadcastingRenderer::followUser);
    setData(data);
}

SimpleBroadcastingRenderer::~SimpleBroadcastingRenderer() {
    m_data->disconnect(this);
    m_data->rendererReady = false;
    m_data->removeNS();
}

// --- Who broadcasts here

void SimpleBroadcastingRenderer::setData(const std::shared_ptr<TranslationVO> &data) {
    if (m_data == data)
        return;
    if (m_data) {
        m_data->disconnect(this);
        m_data->rendererReady = false;
    }
    m_data = data;
    data->rendererReady = true;
    connect(data.get(), &Record::fieldChanged, this, &SimpleBroadcastingRenderer::dataChanged);
    followUser();
    showState();
    startVideo();
}

void SimpleBroadcastingRenderer::dataChanged(const QString &field) {
    if (field == m_data->userId.name()) {
        followUser();
        startVideo();
    } else if (field == m_data->invisible.name()) {
        startVideo();
    } else if (field == m_data->netStream.name()) {
        if (m_data->netStream())
            startVideo();
        else
            clearVideo();
    } else if (field == m_data->name.name() || field == m_data->receiveVideo.name() ||
               field == m_data->receiveAudio.name() || field == m_data->volume.name()) {
        showState();
    }
}

void SimpleBroadcastingRenderer::followUser() {
    const auto user = m_data->userId->isEmpty() ? nullptr : ModelsFacade::getUserById(m_data->userId);
    if (user == m_user)
        return;
    if (m_user)
        m_user->disconnect(this);
    m_user = user;
    if (user)
        connect(user.get(), &Record::fieldChanged, this, &SimpleBroadcastingRenderer::userChanged);
    loadPortrait();
    showState();
}

void SimpleBroadcastingRenderer::userChanged(const QString &field) {
    if (field == m_user->videoStatus.name() && m_user->videoStatus() == UserVO::ON)
        awaitVideo();
    else if (field == m_user->image.name())
        loadPortrait();
    showState();
}

void SimpleBroadcastingRenderer::loadPortrait() {
    m_portrait = {};
    const QString address = m_user ? m_user->image() : QString();
    if (address.isEmpty() || address == UserVO::portalAddress)
        return;
    loadForeignPicture(address, this, [this, address](const QPixmap &portrait) {
        if (!m_user || m_user->image() != address)
            return;
        m_portrait = portrait;
        update();
    });
}

// Updates the caption and the texts for screen readers, and shows or hides the video.
void SimpleBroadcastingRenderer::showState() {
    m_caption->name = m_user ? m_user->name : m_data->name;
    m_caption->color = !m_user ? theme::textMuted : isOwn() ? theme::accent : theme::text;
    const bool isMuted = m_user && isHeard() && !isOwn() && (!m_data->receiveAudio || m_data->volume() == 0);
    m_caption->microphone = !m_user ? "" : isMuted ? "sound_offIco" : isHeard() ? "mic_onIco" : "mic_offIco";
    setAccessibleName(m_caption->name);
    setAccessibleDescription(isMuted  ? text("conference", "icoMuted")
                             : m_user ? m_user->description()
                                      : QString());
    videoDisplay->setVisible(isOwn() || !m_user ||
                             (m_user->videoStatus() == UserVO::ON && m_data->receiveVideo));
    update();
}

bool SimpleBroadcastingRenderer::isOwn() const {
    return m_user && m_user->id() == ModelsFacade::getOwnUserId();
}

// The server's state of the participant's own microphone comes late, so the model is asked.
bool SimpleBroadcastingRenderer::isHeard() const {
    return isOwn() ? m_model.isHeard() : m_user->audioStatus() == UserVO::ON;
}

// --- What they broadcast

void SimpleBroadcastingRenderer::startVideo() {
    clearVideo();
    m_data->selected = !m_data->userId->isEmpty();
    if (!m_data->selected)
        return;
    if (m_data->userId() == ModelsFacade::getOwnUserId())
        return attachOwnCamera();
    const auto stream = m_data->netStream();
    if (!stream || !stream->data()) // there is no stream, or it has ended
        return m_data->createNS();  // netStream changes, and this function runs again
    videoDisplay->attach(&stream->playback());
    if (m_data->invisible)
        return;
    if (PlayerType::isMobile()) {
        stream->play(stream->name);
    } else {
        stream->setBufferTime(0);
        stream->play(stream->name, onlyLive);
    }
    m_timer.start();
}

// The stream of somebody who is heard already brings the picture by itself. If it were played anew, their
// speech would break off, and the picture would come up to two seconds later.
void SimpleBroadcastingRenderer::awaitVideo() {
    const auto stream = m_data->netStream();
    if (!stream || stream->statistics().audio.bytes == 0)
        return startVideo();
    m_before = stream->statistics().video.bytes;
    m_patience.start();
}

void SimpleBroadcastingRenderer::clearVideo() {
    m_patience.stop();
    if (const auto stream = m_data->netStream())
        stream->close();
    m_timer.stop();
    m_caption->isStill = false;
    videoDisplay->detach();
}

// Participants see their own camera directly, not through the server.
void SimpleBroadcastingRenderer::attachOwnCamera() {
    if (m_data->userId() != ModelsFacade::getOwnUserId())
        return;
    TranslationSettingsManager &devices = TranslationSettingsManager::instance();
    const auto chosen = devices.chosenCamera();
    const bool isBack = chosen && chosen->position == DeviceCamera::Position::Back;
    videoDisplay->attach(m_model.isSeen() ? devices.camera() : nullptr, !isBack);
}

void SimpleBroadcastingRenderer::tick() {
    const auto stream = m_data->netStream();
    const double currentBPR = stream && stream->data() ? stream->data()->videoBytesPerSecond() : 0;
    if (stream && PlayerType::isIOS())
        stream->receiveVideo(m_data->receiveVideo && stream->videoCodec() != h264);
    const bool isStill = currentBPR == 0 && showsVideo() && !PlayerType::isReplay();
    if (std::exchange(m_caption->isStill, isStill) != isStill)
        m_caption->update();
}

bool SimpleBroadcastingRenderer::showsVideo() const {
    return !videoDisplay->isHidden() && !videoDisplay->frame().isNull();
}

// --- The look

void SimpleBroadcastingRenderer::resizeEvent(QResizeEvent *) {
    videoDisplay->resize(size());
    m_caption->resize(size());
}

void SimpleBroadcastingRenderer::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.fillRect(rect(), m_user ? theme::raised : theme::surface);
    if (!m_user || showsVideo())
        return;
    if (m_portrait.isNull()) {
        const Style &style = styleOf("defaultAvatar");
        const int side = std::min(width(), height()) / 2;
        const QRect place = QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, {side, side}, rect());
        painter.drawPixmap(place, picture(style.imageSource, style.color, place.size(), devicePixelRatioF()));
        return;
    }
    // A portrait that is too large is scaled down. A small one isn't scaled up.
    const QSize own = m_portrait.deviceIndependentSize().toSize();
    const bool fits = own.width() <= width() && own.height() <= height();
    const QSize fitted = fits ? own : own.scaled(size(), Qt::KeepAspectRatio);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, fitted, rect()), m_portrait);
}

} // namespace palvant::conference
