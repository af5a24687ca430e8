#include "desktop/record/PlaybackControl.h"

#include "core/PlayerType.h"
#include "core/session/SoundManager.h"
#include "desktop/PopupManager.h"
#include "desktop/controlpanel/LanguageDropDownList.h"
#include "desktop/record/AboutRecordPopup.h"
#include "lib/texts/Resource.h"
#include "lib/utils/Utils.h"
#include "modules/record/RecordFacade.h"
#include "modules/record/RecordModule.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "modules/recordplayback/RecordPlaybackModule.h"
#include "platform/device/Device.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ScrubBar.h"
#include "platform/widgets/VolumeBar.h"

namespace palvant::desktop {

using record::RecordModule;
using recordplayback::RecordPlaybackModule;

// Always with hours, since recordings are long.
static QString timeText(double seconds) {
    return Utils::timeToHMS(QDateTime::fromMSecsSinceEpoch(qint64(seconds * 1000), Qt::UTC));
}

PlaybackControl::PlaybackControl(QWidget *parent)
    : VideoBar(1, parent), aboutButton(new Button("borderlessButton")) {
    aboutButton->setPicture("info");
    scrubBar->showTimes(timeText);
    volumeBar->setVolume(SoundManager::instance().volume);
    layout()->addWidget(aboutButton);
    layout()->addWidget(new LanguageDropDownList);
    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &PlaybackControl::setTexts);

    for (const Record *model : {static_cast<const Record *>(RecordModule::getInstance().model()),
                                static_cast<const Record *>(RecordPlaybackModule::getInstance().model())})
        connect(model, &Record::fieldChanged, this, &PlaybackControl::showState);
    connect(play, &QAbstractButton::clicked, this, [this] { playOrPause(true); });
    connect(pause, &QAbstractButton::clicked, this, [this] { playOrPause(false); });
    connect(scrubBar, &ScrubBar::sought, this, &PlaybackControl::seek);
    connect(volumeBar, &VolumeBar::volumeChanged, this,
            [](double volume) { SoundManager::instance().setVolume(volume); });
    connect(aboutButton, &QAbstractButton::clicked, this,
            [] { PopupManager::getInstance().showView([] { return new AboutRecordPopup; }, true); });
    showState();
}

// The play button gets the keyboard first, so that the next key starts the replay.
void PlaybackControl::showEvent(QShowEvent *event) {
    VideoBar::showEvent(event);
    if (event->spontaneous())
        return;
    m_focused = play; // for showState(), in case the button is still disabled
    play->setFocus();
}

void PlaybackControl::setTexts() {
    play->setAccessibleName(text("replayPlayback", "play"));
    pause->setAccessibleName(text("replayPlayback", "pause"));
    scrubBar->setAccessibleName(text("replayPlayback", "time"));
    volumeBar->setNames(text("replayPlayback", "volume"), text("replayPlayback", "mute"));
    aboutButton->setAccessibleName(text("replayPlayback", "about"));
}

PlaybackControl::State PlaybackControl::state() {
    if (PlayerType::isDesktopReplay()) {
        const auto &model = *RecordPlaybackModule::getInstance().model();
        return {model.currentRecordTime, model.totalTime, model.isPlaying, model.controlEnabled};
    }
    const record::RecordModel &model = *RecordModule::getInstance().model();
    const double time = model.seeking ? model.rewindTo : model.currentTime;
    return {std::min(time, model.duration()), model.duration, model.isPlaying,
            model.duration > 0 && !model.seeking};
}

void PlaybackControl::showState() {
    const State now = state();
    // The bar is disabled during a seek. Afterwards the keyboard goes back to where it was.
    if (isEnabled() && !now.isEnabled)
        m_focused = isAncestorOf(window()->focusWidget()) ? window()->focusWidget() : nullptr;
    setEnabled(now.isEnabled);
    // The bar takes the keyboard from a widget that contains it, but from no other.
    const QWidget *focused = window()->focusWidget();
    if (now.isEnabled && m_focused && (!focused || focused->isAncestorOf(this)))
        m_focused->setFocus();
    scrubBar->setLength(now.duration / 1000);
    scrubBar->setTime(now.time / 1000);
    showTime(timeText(now.time / 1000), timeText(now.duration / 1000));
    const bool plays = now.isPlaying && now.time < now.duration;
    setPlaying(plays);
    Device::instance().keepAwake(plays); // a recording that is over may stay open for the whole night
}

// The buttons change only when the replay really starts or pauses. At its end there is nothing to play.
void PlaybackControl::playOrPause(bool plays) {
    const State now = state();
    if (now.time >= now.duration)
        return;
    if (PlayerType::isDesktopReplay())
        plays ? PVAPI::playRecordPlayback() : PVAPI::pauseRecordPlayback();
    else
        plays ? PVAPI::recordPlay() : PVAPI::recordPause();
}

void PlaybackControl::seek(double seconds) {
    if (PlayerType::isDesktopReplay())
        PVAPI::playSinceTime(seconds * 1000);
    else
        PVAPI::recordRewind(seconds * 1000);
}

} // namespace palvant::desktop
