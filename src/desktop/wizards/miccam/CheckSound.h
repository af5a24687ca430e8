#pragma once

#include "desktop/wizards/WizardStep.h"
#include "lib/clock/Clock.h"

#include <QVariantAnimation>

namespace palvant {
class ProgressBar;
namespace media {
class SoundClip;
}
} // namespace palvant

namespace palvant::desktop {

// The step that plays a sound. The participant can leave the step only when the sound has ended and the
// progress bar has run back.
class CheckSound final : public WizardStep {
    Q_OBJECT

public:
    CheckSound();
    ~CheckSound() override;

    bool isPlayingSound() const { return m_sound || m_runningBack.state() == QAbstractAnimation::Running; }
    void end() override;
    bool mayGoBack() const override { return !isPlayingSound(); }
    bool mayGoOn() const override { return !isPlayingSound(); }

private:
    void play();
    void follow();

    ProgressBar *const progressIndicator;
    std::unique_ptr<media::SoundClip> m_sound; // null unless it is playing
    double m_progress = 0;
    double m_since = 0; // when the progress last changed
    Timer m_timer{20};
    QVariantAnimation m_runningBack{this};
};

} // namespace palvant::desktop
