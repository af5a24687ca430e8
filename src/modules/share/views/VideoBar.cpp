#include "modules/share/views/VideoBar.h"

#include "core/PlayerType.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/ScrubBar.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/VolumeBar.h"

namespace palvant::share {

static constexpr int narrow = 900;

VideoBar::VideoBar(double mostVolume, QWidget *parent)
    : Panel("bar", parent), play(new Button("borderlessButton")), pause(new Button("borderlessButton")),
      scrubBar(new ScrubBar), time(new Label("muted")),
      volumeBar(new VolumeBar(mostVolume, text("share", "videoVolume"), text("share", "videoMute"))) {
    play->setPicture("play");
    play->setAccessibleName(text("share", "videoPlay"));
    pause->setPicture("pause");
    pause->setAccessibleName(text("share", "videoPause"));
    scrubBar->setAccessibleName(text("share", "videoTime"));
    time->setAlignment(Qt::AlignCenter);
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(dp(theme::gapSmall), 0, dp(theme::gap), 0);
    row->setSpacing(dp(theme::gapSmall));
    row->addWidget(play);
    row->addWidget(pause);
    row->addWidget(scrubBar, 1);
    row->addWidget(time);
    row->addWidget(volumeBar);
    const auto tell = [this] { emit volumeChange(volume()); };
    connect(volumeBar, &VolumeBar::volumeChanged, this, tell);
    connect(&m_visibility, &Visibility::changed, this, tell);
    setPlaying(false);
}

// At a computer, a video that can't be seen is silent. On a phone, the video goes on with its sound while the
// participant reads the chat.
double VideoBar::volume() const {
    return m_visibility.isSeen() || PlayerType::isMobile() ? volumeBar->volume() : 0;
}

// In a narrow bar, such as on a phone held upright, only the mute button stays, so that the time has room.
void VideoBar::resizeEvent(QResizeEvent *) {
    volumeBar->setMuteOnly(width() < dp(narrow));
}

void VideoBar::setAllowed(bool allowed) {
    play->setEnabled(allowed);
    pause->setEnabled(allowed);
    scrubBar->setAllowed(allowed);
}

// The label is wide enough for the longest time, so that it doesn't change its size while the video plays.
void VideoBar::showTime(const QString &now, const QString &total) {
    const QString divider = " / ";
    if (time->text() == now + divider + total)
        return;
    time->setText(now + divider + total);
    int width = 0;
    for (QString longest : {total + divider + total, now + divider + total}) {
        for (const char digit : QByteArrayView("0123456789")) {
            for (QChar &letter : longest)
                letter = letter.isDigit() ? QChar(digit) : letter;
            width = std::max(width, theme::widthOf(longest, time->font()));
        }
    }
    time->setFixedWidth(width);
}

void VideoBar::setPlaying(bool playing) {
    // The two buttons share one place: the focus goes from the hidden one to the shown one.
    QWidget *const shown = playing ? pause : play, *const hidden = playing ? play : pause;
    const bool hadFocus = hidden->hasFocus();
    shown->show();
    if (hadFocus)
        shown->setFocus();
    hidden->hide();
}

} // namespace palvant::share
