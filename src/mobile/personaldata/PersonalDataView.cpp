#include "mobile/personaldata/PersonalDataView.h"

#include "lib/texts/Resource.h"
#include "mobile/SettingsButtonGroup.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/personaldata/views/FormItemsFactory.h"
#include "modules/personaldata/views/RolesItem.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QScrollArea>

namespace palvant::mobile {

using namespace personaldata;

static constexpr int formWidth = 900;

PersonalDataView::PersonalDataView()
    : profile(PersonalDataModule::getInstance().model()->myProfile), globalError(new Label("errorTip")),
      rolesHeader(new Label("personalDataHeader")), save{new Button("greenButton"),
                                                         new Button("greenButton")} {
    setActionBar({save[0], new SettingsButtonGroup});

    page = new QWidget;
    page->setMaximumWidth(dp(formWidth));
    auto *form = new QVBoxLayout(page);
    form->setContentsMargins(dp(theme::margin), dp(theme::margin), dp(theme::margin), dp(theme::margin));
    form->setSpacing(dp(theme::margin));
    globalError->setWordWrap(true);
    form->addWidget(globalError);
    if (profile)
        createForm(form);
    form->addWidget(save[1]);
    form->addStretch();

    scroll = scrollArea(page);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(scroll);
    connect(this, &View::softKeyboardActivate, scroll, [this] {
        if (QWidget *input = focusWidget())
            scroll->ensureWidgetVisible(input);
    });

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &PersonalDataView::setTexts);
    for (Button *button : save)
        connect(button, &QAbstractButton::clicked, this, &PersonalDataView::savePersonalData);
    showState();
    if (!profile)
        return;
    connect(profile.get(), &Record::fieldChanged, this, &PersonalDataView::showState);
    connect(profile.get(), &Record::fieldChanged, this, [this](const QString &name) {
        if (name == "dataSent" && !profile->dataSent)
            showComplaint();
    });
    whenCreated(this, [this] {
        if (auto *first = page->findChild<RoundedTextInput *>())
            first->invite();
    });
}

void PersonalDataView::createForm(QVBoxLayout *form) {
    auto *rolesContainer = new QVBoxLayout;
    for (IFormItemView *item : FormItemsFactory::getFormItems(*profile)) {
        if (const auto validator = item->validator())
            validators.append(*validator);
        (qobject_cast<RolesItem *>(item) ? rolesContainer : form)->addWidget(item);
    }
    form->addWidget(rolesHeader);
    rolesHeader->setVisible(rolesContainer->count() > 0);
    form->addLayout(rolesContainer);
}

void PersonalDataView::setTexts() {
    setWindowTitle(text("personalData", "labelMyProfile"));
    rolesHeader->setText(text("personalData", "labelAvailableRoles"));
    for (Button *button : save)
        button->setText(text("mobile", "save"));
}

void PersonalDataView::savePersonalData() {
    if (!profile)
        return;
    profile->cleanErrors();
    if (ValidateManager::validateAll(validators).isEmpty())
        PVAPI::savePersonalData(profile);
    else
        showComplaint();
}

void PersonalDataView::showComplaint() {
    if (globalError->isHidden())
        return showFirstError(scroll);
    // Later, since the text has no place in the layout yet.
    QTimer::singleShot(0, this, [this] { scroll->ensureWidgetVisible(globalError); });
}

void PersonalDataView::showState() {
    globalError->setText(profile ? profile->globalError() : QString());
    globalError->setVisible(!globalError->text().isEmpty());
    for (Button *button : save)
        button->setEnabled(!profile || !profile->dataSent);
}

} // namespace palvant::mobile
