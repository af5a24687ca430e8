#pragma once

#include "mobile/MenuView.h"

namespace palvant {
class Button;
class FormItem;
class Label;
class RoundedTextInput;
} // namespace palvant

namespace palvant::authorization {
class AuthError;
}

namespace palvant::mobile {

// The form in which a guest types the event password and signs in.
class AuthorizationView final : public MenuView {
    Q_OBJECT

public:
    AuthorizationView();

private:
    void setTexts();
    void signIn();
    void refused(const authorization::AuthError &error);
    void setLogging(bool isLogging);

    Label *title;
    RoundedTextInput *anonymWebinarPassInput;
    FormItem *anonymWebinarPass;
    Button *guestButton;
    bool logging = false;
};

} // namespace palvant::mobile
