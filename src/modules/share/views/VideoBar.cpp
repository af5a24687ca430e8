#include "modules/share/views/VideoBar.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/ScrubBar.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/VolumeBar.h"

namespace palvant::share {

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
    setPlaying(false);
}

void VideoBar::showEvent(QShowEvent *) {
    followVisibility();
}

void VideoBar::hideEvent(QHideEvent *) {
    followVisibility();
}

// Later, since the player may be about to be deleted. In a minimized window, the bar counts as visible.
void VideoBar::followVisibility() {
    const auto follow = [this] {
        const bool isSilent = !isVisible();
        if (std::exchange(m_isSilent, isSilent) != isSilent)
            emit volumeBar->volumeChanged(isSilent ? 0 : volumeBar->volume());
    };
    QMetaObject::invokeMethod(this, follow, Qt::QueuedConnection);
}

void VideoBar::setAllowed(bool allowed) {
    play->setEnabled(allowed);
    pause->setEnabled(allowed);
    scrubBar->setAllowed(allowed);
}

// The longest time decides how wide it is, so that it doesn't jump.
void VideoBar::showTime(const QString &now, const QString &total) {
    const QString divider = " / ";
    time->setText(now + divider + total);
    int width = 0;
    for (const char digit : QByteArrayView("0123456789")) {
        QString longest = total + divider + total;
        for (QChar &letter : longest)
            letter = letter.isDigit() ? QChar(digit) : letter;
        width = std::max(width, theme::widthOf(longest, time->font()));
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
