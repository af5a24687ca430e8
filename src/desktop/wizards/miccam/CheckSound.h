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

// Plays a sound. Meanwhile, and until its bar has run back, the participant stays here.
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
    std::unique_ptr<media::SoundClip> m_sound; // while it plays
    double m_progress = 0;
    double m_since = 0; // when it was last seen to go on
    Timer m_timer{20};
    QVariantAnimation m_runningBack{this};
};

} // namespace palvant::desktop
