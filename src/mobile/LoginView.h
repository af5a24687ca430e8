#pragma once

#include "mobile/MenuView.h"
#include "shell/ParamsLoader.h"

namespace palvant {
class Button;
class Label;
class RoundedTextInput;
} // namespace palvant

namespace palvant::mobile {

// Takes the code of a room from the participant, and asks the portal for the room's start parameters.
class LoginView final : public MenuView {
    Q_OBJECT

public:
    LoginView();

    // Whether the participant is on the way into a room.
    bool isJoining() const { return !progress->isHidden(); }

private:
    void setTexts();
    void showPortal();
    void created();
    void connectAfterKeyboard();
    void connectToRoom();
    void showCodeEntrance(bool isShown);
    void requestFailed(const QString &reason);
    void showError(const QString &message);
    // Cancels the request to the portal, and doesn't wait for the keyboard any more.
    void stop();

    Label *title, *explanation;
    QWidget *codeEntrance;
    RoundedTextInput *code;
    Label *portal; // says to whom the code goes
    Button *connectButton;
    QWidget *progress;
    Label *connecting;
    shell::ParamsLoader paramsLoader;
};

} // namespace palvant::mobile
