#include "desktop/wizards/miccam/Echo.h"

#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QRadioButton>

namespace palvant::desktop {

Echo::Echo()
    : WizardStep(text("wizards", "titleEcho")), selectEcho(new QCheckBox(text("wizards", "selectEcho"))),
      radio1(new QRadioButton(text("controlpanel", "mode_halfDuplex"))),
      radio2(new QRadioButton(text("controlpanel", "mode_fullDuplex"))) {
    explain(text("wizards", "explainEcho"));
    add(makeChoice());
    add(radio1);
    add(radio2);
    explain(text("wizards", "noteEcho"), "greenGroup");
    radio1->setChecked(true);
    for (QRadioButton *mode : {radio1, radio2}) {
        mode->setEnabled(false);
        connect(selectEcho, &QAbstractButton::toggled, mode, &QWidget::setEnabled);
    }
    connect(selectEcho, &QAbstractButton::toggled, this, &Echo::changed);
}

QWidget *Echo::makeChoice() {
    auto *choice = new QWidget;
    auto *row = new QHBoxLayout(choice);
    row->setContentsMargins(0, 0, 0, 0);
    auto *info = new ButtonWithIcon("info", text("wizards", "titleEchoInfo"));
    row->addWidget(selectEcho, 1);
    row->addWidget(info);
    connect(info, &QAbstractButton::clicked, this, [] {
        AlertEX::show({.message = text("wizards", "echoInfo"), .title = text("wizards", "titleEchoInfo")});
    });
    return choice;
}

void Echo::setValue(bool isEcho, const QString &mode) {
    (isEcho && mode == "fullDuplex" ? radio2 : radio1)->setChecked(true);
    selectEcho->setChecked(isEcho);
}

bool Echo::isEcho() const {
    return selectEcho->isChecked();
}

QString Echo::echoQuality() const {
    return radio2->isChecked() ? "fullDuplex" : "halfDuplex";
}

} // namespace palvant::desktop
