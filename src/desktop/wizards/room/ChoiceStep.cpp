#include "desktop/wizards/room/ChoiceStep.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/Menus.h"

#include <QButtonGroup>
#include <QHBoxLayout>
#include <QRadioButton>

namespace palvant::desktop {

ChoiceStep::ChoiceStep(const QString &title) : WizardStep(title), m_choices(new QButtonGroup(this)) {}

void ChoiceStep::addChoice(const QString &value, const QString &text, QWidget *picture) {
    auto *line = new QWidget;
    auto *row = new QHBoxLayout(line);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::gap));
    if (picture)
        row->addWidget(picture);
    auto *choice = new QRadioButton(plainLabel(text));
    choice->setAccessibleName(text);
    choice->setObjectName(value);
    row->addWidget(choice, 1);
    m_choices->addButton(choice);
    add(line);
}

void ChoiceStep::choose(const QString &value) {
    for (QAbstractButton *choice : m_choices->buttons()) {
        if (choice->objectName() == value)
            choice->setChecked(true);
    }
}

QString ChoiceStep::value() const {
    const QAbstractButton *choice = m_choices->checkedButton();
    return choice ? choice->objectName() : QString();
}

QString ChoiceStep::label() const {
    const QAbstractButton *choice = m_choices->checkedButton();
    return choice ? choice->accessibleName() : QString();
}

} // namespace palvant::desktop
