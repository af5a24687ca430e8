#include "desktop/wizards/miccam/CheckSound.h"

#include "lib/texts/Resource.h"
#include "platform/media/SoundClip.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/desktop/ProgressBar.h"

namespace palvant::desktop {

static constexpr double full = 100;
static constexpr int runningBack = 400;
static constexpr double patience = 3000; // the test ends if the sound stands still for so long

CheckSound::CheckSound()
    : WizardStep(text("wizards", "titleSound")),
      progressIndicator(new ProgressBar(text("wizards", "labelProgress"))) {
    auto *playButton = new Button("blueButton", text("wizards", "btnPlay"));
    playButton->setPicture("play");
    progressIndicator->setProgress(0, full);
    explain(text("wizards", "explainSound"));
    add(playButton);
    add(progressIndicator);
    explain(text("wizards", "noteSound"), "yellowGroup");
    m_runningBack.setStartValue(full);
    m_runningBack.setEndValue(0.);
    m_runningBack.setDuration(runningBack);
    connect(playButton, &QAbstractButton::clicked, this, &CheckSound::play);
    connect(&m_timer, &Timer::ticked, this, &CheckSound::follow);
    connect(&m_runningBack, &QVariantAnimation::valueChanged, this,
            [this](const QVariant &width) { progressIndicator->setProgress(width.toDouble(), full); });
    connect(&m_runningBack, &QVariantAnimation::finished, this, &CheckSound::changed);
}

CheckSound::~CheckSound() = default;

void CheckSound::play() {
    m_sound = std::make_unique<media::SoundClip>(":/assets/sounds/test.wav");
    m_progress = 0;
    m_since = Clock::now();
    m_runningBack.stop();
    m_timer.start();
    emit changed();
}

void CheckSound::follow() {
    const double progress = m_sound->progress();
    if (std::exchange(m_progress, progress) != progress)
        m_since = Clock::now();
    progressIndicator->setProgress(progress * full, full);
    if (progress < 1 && Clock::now() < m_since + patience)
        return;
    m_timer.stop();
    m_sound = nullptr;
    m_runningBack.start();
}

void CheckSound::end() {
    m_timer.stop();
    m_sound = nullptr;
    m_runningBack.stop();
    progressIndicator->setProgress(0, full);
    emit changed();
}

} // namespace palvant::desktop
