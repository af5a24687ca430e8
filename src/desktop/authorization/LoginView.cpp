#include "desktop/authorization/LoginView.h"

#include "core/validation/ValidateManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/authorization/events/LoginEvent.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::desktop {

using namespace authorization;

static constexpr int formWidth = 660;

LoginView::LoginView()
    : anonymWebinarPassInput(new RoundedTextInput),
      anonymWebinarPass(new FormItem({}, anonymWebinarPassInput)), m_confirm(new Button("greenButton")) {
    AuthorizationModel *model = AuthorizationModule::getInstance().model();
    anonymWebinarPassInput->setEchoMode(QLineEdit::Password);
    anonymWebinarPass->setRequired(model->anonym);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(anonymWebinarPass);
    column->addWidget(m_confirm);
    anonymWebinarPass->setVisible(model->reqPass);
    setFixedWidth(dp(formWidth));

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &LoginView::setTexts);
    connect(anonymWebinarPassInput, &QLineEdit::returnPressed, m_confirm, &QAbstractButton::click);
    connect(m_confirm, &QAbstractButton::clicked, this, &LoginView::signIn);
    // The form is disabled while a connection is being opened.
    connect(model, &Record::fieldChanged, this, [this, model] {
        if (isEnabled() == model->canConnect)
            return;
        setEnabled(model->canConnect);
        if (!isEnabled())
            return;
        anonymWebinarPassInput->clear(); // it was refused
        anonymWebinarPassInput->invite();
    });
    whenCreated(this, [this] { anonymWebinarPassInput->invite(); });
}

void LoginView::setTexts() {
    anonymWebinarPass->setLabel(text("mobile", "webinarPassword"));
    m_confirm->setText(text("mobile", "signIn"));
}

void LoginView::signIn() {
    const AuthorizationModel *model = AuthorizationModule::getInstance().model();
    if (model->reqPass && model->anonym && !ValidateManager::validate({anonymWebinarPassInput}).isEmpty()) {
        AlertEX::show({.message = text("authorization", "messFillFields") + ":<br>" +
                                  text("mobile", "webinarPassword")});
        return;
    }
    LoginEvent(model->needLogin, anonymWebinarPassInput->text()).dispatch();
}

} // namespace palvant::desktop
