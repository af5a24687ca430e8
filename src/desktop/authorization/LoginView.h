#pragma once

#include <QWidget>

namespace palvant {
class Button;
class FormItem;
class RoundedTextInput;
} // namespace palvant

namespace palvant::desktop {

// The form in which a guest types the event password and signs in.
class LoginView final : public QWidget {
    Q_OBJECT

public:
    LoginView();

private:
    void setTexts();
    void signIn();

    RoundedTextInput *const anonymWebinarPassInput;
    FormItem *const anonymWebinarPass;
    Button *const m_confirm;
};

} // namespace palvant::desktop
