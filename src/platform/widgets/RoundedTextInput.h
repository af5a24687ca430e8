#pragma once

#include <QLineEdit>

namespace palvant {

// A line to type in. Its prompt is its name for a screen reader as long as it has no better one.
class RoundedTextInput : public QLineEdit {
    Q_OBJECT

public:
    explicit RoundedTextInput(const QString &prompt = {}, QWidget *parent = nullptr);

    void setPrompt(const QString &prompt);

    // Takes the focus, to be typed into at once: what it holds is selected. Does nothing where a soft
    // keyboard would jump up that nobody has asked for.
    void invite();

    QSize sizeHint() const override;
};

} // namespace palvant
