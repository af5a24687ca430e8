#include "desktop/wizards/miccam/CheckMic.h"

#include "desktop/wizards/miccam/MicrophoneTest.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/desktop/DeviceLists.h"

namespace palvant::desktop {

static constexpr int testGain = 60;

CheckMic::CheckMic()
    : WizardStep(text("wizards", "titleMicrophone")),
      micList(new MicrophonesList(text("controlpanel", "labelMicrophone"))),
      recordButton(new SimpleToggleButton("blueButton", text("wizards", "btnRecord"))),
      m_test(new MicrophoneTest) {
    micList->setCurrentIndex(-1);
    recordButton->setPicture("mic");
    explain(text("wizards", "explainMicrophone"));
    add(new FormItem(text("controlpanel", "labelMicrophone"), micList));
    add(recordButton);
    add(m_test);
    connect(micList, &QComboBox::currentIndexChanged, this, [this](int selectedMic) {
        if (selectedMic < 0)
            return;
        m_microphoneName = micList->itemText(selectedMic);
        emit changed();
    });
    connect(recordButton, &QAbstractButton::clicked, this, &CheckMic::test);
    connect(m_test, &MicrophoneTest::failed, this, [this] { test(false); });
}

void CheckMic::setValue(const QString &microphoneName) {
    micList->setCurrentIndex(micList->findText(microphoneName));
}

bool CheckMic::mayGoOn() const {
    return !isMicWork() && micList->currentIndex() >= 0;
}

bool CheckMic::isMicWork() const {
    return recordButton->isSelected();
}

void CheckMic::begin(bool) {
    micList->setCurrentIndex(std::max(0, micList->findText(m_microphoneName)));
}

void CheckMic::end() {
    test(false);
}

void CheckMic::test(bool isOn) {
    recordButton->setSelected(isOn);
    if (isOn)
        m_test->start(m_microphoneName, testGain);
    else
        m_test->stop();
    emit changed();
}

} // namespace palvant::desktop
