#include "desktop/wizards/miccam/MicrophoneTest.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/texts/Resource.h"
#include "platform/media/LoopBack.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ProgressBar.h"

#include <QVBoxLayout>

namespace palvant::desktop {

static constexpr double full = 100;

MicrophoneTest::MicrophoneTest()
    : activityIndicator(new ProgressBar(text("wizards", "labelActivity"))), m_fault(new Label("errorTip")) {
    m_fault->setWordWrap(true);
    m_fault->hide();
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addWidget(new Label("muted", text("wizards", "labelActivity")));
    column->addWidget(activityIndicator);
    column->addWidget(m_fault);
    activityIndicator->setProgress(0, full);
    connect(&m_meter, &Timer::ticked, this,
            [this] { activityIndicator->setProgress(m_microphone.activityLevel(), full); });
    connect(&m_microphone, &media::Microphone::failed, this, &MicrophoneTest::fail);
}

MicrophoneTest::~MicrophoneTest() = default;

void MicrophoneTest::start(const QString &microphoneName, int gain) {
    m_fault->hide();
    media::Microphone::Settings settings;
    if (const media::Microphone *own = TranslationSettingsManager::instance().microphone())
        settings = own->settings();
    settings.device = microphoneName;
    settings.gain = gain;
    settings.echo.isCancelled = false; // it would remove the voice that the test plays back
    m_microphone.setSettings(settings);
    m_loopBack = std::make_unique<media::LoopBack>(&m_microphone);
    m_meter.start();
}

void MicrophoneTest::setGain(int gain) {
    media::Microphone::Settings settings = m_microphone.settings();
    settings.gain = gain;
    m_microphone.setSettings(settings);
}

void MicrophoneTest::stop() {
    m_loopBack = nullptr;
    m_meter.stop();
    activityIndicator->setProgress(0, full);
}

void MicrophoneTest::fail() {
    if (!m_loopBack)
        return;
    stop();
    m_fault->setText(text("wizards", "microphoneFault"));
    m_fault->show();
    emit failed();
}

} // namespace palvant::desktop
