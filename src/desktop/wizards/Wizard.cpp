#include "desktop/wizards/Wizard.h"

#include "desktop/wizards/WizardStep.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QStackedWidget>

namespace palvant::desktop {

static constexpr int usualWidth = 560;

Wizard::Wizard(const QString &title, const QString &finishLabel)
    : PopupGroupExtended(title), viewStep(new QStackedWidget), stepLabel(new Label("muted")),
      closeButton(new Button("borderlessButton", text("wizards", "btnClose"))),
      prevButton(new Button("greyButton", text("wizards", "btnBack"))),
      nextButton(new Button("greenButton", text("wizards", "btnNext"))),
      saveButton(new Button("greenButton", finishLabel)) {
    setFixedWidth(usualWidth);
    connect(closeButton, &QAbstractButton::clicked, this, &Wizard::closeView);
    connect(prevButton, &QAbstractButton::clicked, this, [this] { go(stepBefore(currentStep())); });
    connect(nextButton, &QAbstractButton::clicked, this, [this] { go(stepAfter(currentStep())); });
    connect(saveButton, &QAbstractButton::clicked, this, [this] { finish(); });
}

void Wizard::setSteps(const QList<WizardStep *> &steps) {
    for (WizardStep *step : steps) {
        viewStep->addWidget(step);
        connect(step, &WizardStep::changed, this, &Wizard::checkButtonsEnabled);
    }
    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(dp(theme::gap));
    buttons->addWidget(closeButton);
    buttons->addStretch();
    buttons->addWidget(stepLabel);
    buttons->addSpacing(dp(theme::gap));
    for (QWidget *button : {prevButton, nextButton, saveButton})
        buttons->addWidget(button);
    // The Tab key follows the order in which the parts are added here: first the controls of the step, then
    // the buttons.
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::margin));
    column->addWidget(viewStep, 1);
    column->addLayout(buttons);
    setContent(content);
    checkButtonsEnabled();
}

WizardStep *Wizard::shownStep() const {
    return static_cast<WizardStep *>(viewStep->currentWidget());
}

int Wizard::currentStep() const {
    return viewStep->currentIndex();
}

int Wizard::totalSteps() const {
    return viewStep->count();
}

std::pair<int, int> Wizard::count() const {
    return {currentStep() + 1, totalSteps()};
}

void Wizard::go(int step) {
    const bool isForward = step > currentStep();
    shownStep()->end();
    viewStep->setCurrentIndex(step);
    shownStep()->begin(isForward);
    checkButtonsEnabled();
    setFocus(); // the button that was pressed may be hidden now
}

void Wizard::checkButtonsEnabled() {
    const bool isLast = currentStep() == totalSteps() - 1;
    const auto [number, all] = count();
    stepLabel->setText(text("wizards", "stepLabel", {QString::number(number), QString::number(all)}));
    prevButton->setEnabled(currentStep() > 0 && shownStep()->mayGoBack());
    nextButton->setEnabled(!isLast && shownStep()->mayGoOn());
    nextButton->setVisible(!isLast);
    saveButton->setVisible(isLast);
    setMainButton(isLast ? saveButton : nextButton);
}

void Wizard::close(bool commit, const QVariant &data) {
    shownStep()->end();
    PopupGroupExtended::close(commit, data);
}

} // namespace palvant::desktop
