#include "desktop/wizards/miccam/MicrophoneWorkType.h"

#include "lib/texts/Resource.h"

#include <QButtonGroup>
#include <QRadioButton>

namespace palvant::desktop {

MicrophoneWorkType::MicrophoneWorkType()
    : WizardStep(text("wizards", "titleHeadset")), radio1(new QRadioButton(text("wizards", "headset"))),
      radio2(new QRadioButton(text("wizards", "noHeadset"))) {
    auto *choices = new QButtonGroup(this); // needed since the buttons have different parents
    choices->addButton(radio1);
    choices->addButton(radio2);
    add(illustrated("headset", radio1));
    add(illustrated("volume", radio2));
    explain(text("wizards", "explainHeadset"));
    connect(choices, &QButtonGroup::buttonToggled, this, [this](QAbstractButton *, bool isChosen) {
        if (isChosen)
            emit changed();
    });
}

void MicrophoneWorkType::setValue(bool isHeadset) {
    (isHeadset ? radio1 : radio2)->setChecked(true);
}

bool MicrophoneWorkType::isHeadset() const {
    return radio1->isChecked();
}

bool MicrophoneWorkType::isSelected() const {
    return radio1->isChecked() || radio2->isChecked();
}

} // namespace palvant::desktop
