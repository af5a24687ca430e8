#include "desktop/personaldata/PersonalDataForm.h"

#include "desktop/personaldata/PhotoItem.h"
#include "lib/texts/FlexLocalizer.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/personaldata/model/Profile.h"
#include "modules/personaldata/views/FormItemsFactory.h"
#include "modules/personaldata/views/RolesItem.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QScrollArea>

namespace palvant::desktop {

using namespace personaldata;

static constexpr int usualWidth = 960;

static constexpr TextsOf label{"personalData"};

PersonalDataForm::PersonalDataForm(const std::shared_ptr<Profile> &profile, Place place)
    : submit(new Button("greenButton", label("btnSave"))), profileModel(profile), m_place(place),
      warning(new Label("errorTip", label("messWarning"))), globalError(new Label("errorTip")) {
    setMinimumWidth(dp(usualWidth));
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    if (place == StartScreen)
        column->addWidget(createLocales());
    for (Label *message : {warning, globalError}) {
        message->setWordWrap(true);
        message->hide();
        column->addWidget(message);
    }
    QScrollArea *const form = scrollArea(createForm());
    column->addWidget(form, 1);

    auto *buttons = new QHBoxLayout;
    buttons->setContentsMargins(0, 0, dp(theme::gap), 0);
    buttons->setSpacing(dp(theme::gap));
    buttons->addStretch();
    auto *cancel = new Button("greyButton", label("btnCancel"));
    buttons->addWidget(cancel);
    buttons->addWidget(submit);
    column->addLayout(buttons);
    cancel->setVisible(place == Window);
    submit->setVisible(place != UserInfo);
    connect(cancel, &QAbstractButton::clicked, this, &PersonalDataForm::cancelled);
    connect(submit, &QAbstractButton::clicked, this, &PersonalDataForm::save);
    connect(profile.get(), &Record::fieldChanged, this, &PersonalDataForm::showState);
    connect(profile.get(), &Record::fieldChanged, form, [this, form](const QString &field) {
        if (field == profileModel->dataSent.name() && !profileModel->dataSent)
            showFirstError(form);
    });
    showState();
    whenCreated(this, [this] {
        if (auto *first = findChild<RoundedTextInput *>(); first && m_place != UserInfo)
            first->invite();
    });
}

QWidget *PersonalDataForm::createForm() {
    const bool editable = m_place != UserInfo;
    auto *page = new QWidget;
    auto *personalDataForm = new QVBoxLayout(page);
    personalDataForm->setContentsMargins(0, 0, dp(theme::gap), 0);
    personalDataForm->setSpacing(dp(theme::gap));
    for (const auto &field : profileModel->fields) {
        const auto *photo = dynamic_cast<const PhotoProfileField *>(field.get());
        const auto value = std::dynamic_pointer_cast<StringProfileFieldValue>(
            profileModel->getValueByFieldName(field->name));
        if (!photo || !photo->hasRow() || !value)
            continue;
        auto *item = new PhotoItem(*photo, value, editable);
        profileModel->values.append(item->dataValue);
        personalDataForm->addWidget(item);
    }
    auto *profileHeader = new Label("strong", label("labelCredentials"));
    auto *rolesHeader = new Label("strong", label("labelAvailableRoles"));
    personalDataForm->addWidget(profileHeader);
    QList<QWidget *> roles;
    for (IFormItemView *item : FormItemsFactory::getFormItems(*profileModel, editable)) {
        if (!qobject_cast<RolesItem *>(item)) {
            if (const auto validator = item->validator())
                validators.append(*validator);
            personalDataForm->addWidget(item);
        } else if (m_place == StartScreen) {
            roles.append(item);
        } else {
            delete item;
        }
    }
    personalDataForm->addWidget(rolesHeader);
    for (QWidget *item : roles)
        personalDataForm->addWidget(item);
    for (Label *header : {profileHeader, rolesHeader})
        header->setHidden(roles.isEmpty());
    personalDataForm->addStretch();
    return page;
}

QWidget *PersonalDataForm::createLocales() {
    auto *localesWrapper = new QWidget;
    auto *row = new QHBoxLayout(localesWrapper);
    row->setContentsMargins(0, 0, 0, 0);
    row->addStretch();
    const QString chosen = FlexLocalizer::instance().selectedLocale()->idName;
    for (const LocalePointer &locale : controlpanel::ControlPanelModule::getInstance().model()->locales) {
        auto *choice = new SimpleToggleButton("tabButton", locale->label);
        row->addWidget(choice);
        const auto show = [choice, isChosen = locale->idName() == chosen] { choice->setSelected(isChosen); };
        show();
        connect(choice, &QAbstractButton::clicked, this, [show, locale] {
            show(); // the click has toggled the button; a new form comes in the chosen language
            PVAPI::personalDataSetLocale(locale, true);
        });
    }
    return localesWrapper;
}

void PersonalDataForm::save() {
    profileModel->cleanErrors();
    const QList<ValidationResult> failed = ValidateManager::validateAll(validators);
    warning->setHidden(failed.isEmpty());
    if (failed.isEmpty())
        PVAPI::savePersonalData(profileModel);
    else
        showFirstError(findChild<QScrollArea *>());
}

void PersonalDataForm::showState() {
    globalError->setText(profileModel->globalError);
    globalError->setHidden(globalError->text().isEmpty());
    submit->setDisabled(profileModel->dataSent);
}

void PersonalDataForm::keyPressEvent(QKeyEvent *event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (!isEnter || m_place == UserInfo)
        return QWidget::keyPressEvent(event);
    auto *button = qobject_cast<QPushButton *>(focusWidget());
    (button ? button : submit)->click();
}

} // namespace palvant::desktop
