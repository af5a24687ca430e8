#pragma once

#include "platform/widgets/PopUp.h"

#include <functional>

namespace palvant {
class Button;
class Label;
class SettingsRow;
} // namespace palvant

namespace palvant::mobile {

// The settings of the phone client. They cover the whole window.
class SettingsView final : public PopUp {
    Q_OBJECT

public:
    SettingsView();

    // Asks for the address of the portal. When the participant has given one, calls the function.
    static void showAddressAlert(const std::function<void()> &given = [] {});

    void close(bool commit = false, const QVariant &data = {}) override;
    void updatePopUpPosition() override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void setTexts();
    void askForCamera();
    void chooseCamera();
    void chooseLanguage();
    void openChooser(PopUp *chooser, int percent);

    Button *backButton;
    Label *title;
    SettingsRow *serverAddress, *camera, *language, *policy;
};

} // namespace palvant::mobile
