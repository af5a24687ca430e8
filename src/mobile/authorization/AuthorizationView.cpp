#include "mobile/authorization/AuthorizationView.h"

#include "core/validation/ValidateManager.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/authorization/events/AuthError.h"
#include "modules/authorization/events/LoginEvent.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::mobile {

using namespace authorization;

static bool isPasswordNeeded() {
    const AuthorizationModel *model = AuthorizationModule::getInstance().model();
    return model->reqPass && model->anonym;
}

AuthorizationView::AuthorizationView()
    : title(new Label("headline")), anonymWebinarPassInput(new RoundedTextInput),
      anonymWebinarPass(new FormItem({}, anonymWebinarPassInput)), guestButton(new Button("greenButton")) {
    anonymWebinarPassInput->setEchoMode(QLineEdit::Password);
    anonymWebinarPass->setRequired(isPasswordNeeded());
    auto *form = new QVBoxLayout;
    form->setSpacing(dp(theme::gap));
    form->addWidget(title);
    form->addWidget(anonymWebinarPass);
    form->addWidget(guestButton);
    setForm(form);

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &AuthorizationView::setTexts);
    connect(anonymWebinarPassInput, &QLineEdit::returnPressed, guestButton, &QAbstractButton::click);
    connect(guestButton, &QAbstractButton::clicked, this, &AuthorizationView::signIn);
    StaticDispatcher::instance().subscribe(AuthError::ERROR, this, &AuthorizationView::refused);
    whenCreated(this, [this] { anonymWebinarPassInput->invite(); });
}

void AuthorizationView::setTexts() {
    setWindowTitle(text("mobile", "authorizationTitle"));
    title->setText(windowTitle());
    anonymWebinarPass->setLabel(text("mobile", "webinarPassword"));
    anonymWebinarPass->setHelp(text("mobile", "webinarPasswordHelp"));
    guestButton->setText(text("mobile", logging ? "signingIn" : "signIn"));
}

void AuthorizationView::signIn() {
    if (isPasswordNeeded() && !ValidateManager::validate({anonymWebinarPassInput}).isEmpty())
        return anonymWebinarPassInput->invite();
    setLogging(true);
    LoginEvent(true, anonymWebinarPassInput->text()).dispatch();
}

// AuthorizationController has opened a message box already. When it closes, the input gets the focus.
void AuthorizationView::refused(const AuthError &error) {
    if (!error.toLogin)
        return;
    setLogging(false);
    anonymWebinarPassInput->clear();
    markError(anonymWebinarPassInput, {});
    anonymWebinarPassInput->invite();
}

void AuthorizationView::setLogging(bool isLogging) {
    logging = isLogging;
    guestButton->setEnabled(!logging);
    setTexts();
}

} // namespace palvant::mobile
