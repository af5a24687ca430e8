#pragma once

#include "mobile/MenuView.h"
#include "shell/ParamsLoader.h"

namespace palvant {
class Button;
class Label;
class RoundedTextInput;
} // namespace palvant

namespace palvant::mobile {

// Takes the room code, and asks the portal for the way into that room.
class LoginView final : public MenuView {
    Q_OBJECT

public:
    LoginView();

    // On the way into a room.
    bool isJoining() const { return !progress->isHidden(); }

private:
    void setTexts();
    void created();
    void connectAfterKeyboard();
    void connectToRoom();
    void showCodeEntrance(bool isShown);
    void requestFailed(const QString &reason);
    void showError(const QString &message);
    // What is still to come counts for nothing.
    void stop();

    Label *title, *explanation;
    QWidget *codeEntrance;
    RoundedTextInput *code;
    Button *connectButton;
    QWidget *progress;
    Label *connecting;
    shell::ParamsLoader paramsLoader;
};

} // namespace palvant::mobile
