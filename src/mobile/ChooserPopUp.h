#pragma once

#include "platform/widgets/PopUp.h"

namespace palvant {
class Button;
class Label;
} // namespace palvant

namespace palvant::mobile {

// A pop-up with a title, a row for each choice, and a button to cancel. It closes after a choice.
class ChooserPopUp : public PopUp {
    Q_OBJECT

protected:
    explicit ChooserPopUp(const QString &title);

    void addText(const QString &text);
    void addRow(const QString &label, bool isCurrent, std::function<void()> chosen);

    Label *const titleDisplay;
    Button *const cancelBtn;

private:
    QVBoxLayout *dataGroup;
};

} // namespace palvant::mobile
