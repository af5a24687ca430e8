#include "desktop/wizards/miccam/MicGain.h"

#include "desktop/wizards/miccam/MicrophoneTest.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ValueSlider.h"

namespace palvant::desktop {

static constexpr int usualGain = 80;
static constexpr int sliderLength = 900;

MicGain::MicGain(std::function<QString()> selectedMic)
    : WizardStep(text("wizards", "titleGain")), m_selectedMic(std::move(selectedMic)),
      volumBar(new ValueSlider(Qt::Horizontal, dp(sliderLength))), m_test(new MicrophoneTest) {
    explain(text("wizards", "explainGain"));
    volumBar->setName(text("controlpanel", "btnMicrophoneVolume"));
    add(new FormItem(text("controlpanel", "btnMicrophoneVolume"), volumBar));
    add(m_test);
    setValue(usualGain);
    connect(volumBar, &ValueSlider::changed, this, [this](int gain) {
        m_gainValue = m_gain = gain;
        m_test->setGain(gain);
    });
}

void MicGain::setValue(int gain) {
    m_gain = gain;
    volumBar->setValue(gain);
}

void MicGain::begin(bool) {
    m_gainValue = m_gain;
    m_test->start(m_selectedMic(), m_gain);
}

void MicGain::end() {
    m_test->stop();
}

} // namespace palvant::desktop
