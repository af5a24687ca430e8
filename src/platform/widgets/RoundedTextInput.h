#pragma once

#include <QLineEdit>

namespace palvant {

// A text field of one line. Screen readers use its prompt as its name, unless it has been given another name.
class RoundedTextInput : public QLineEdit {
    Q_OBJECT

public:
    explicit RoundedTextInput(const QString &prompt = {}, QWidget *parent = nullptr);

    void setPrompt(const QString &prompt);

    // Takes the focus and selects its text, so that the participant can type at once. Does nothing on a
    // device with a soft keyboard: the keyboard would come up though nobody has asked for it.
    void invite();

    QSize sizeHint() const override;
};

} // namespace palvant
