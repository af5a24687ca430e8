#pragma once

#include <QLineEdit>

namespace palvant {

// A line to type in. Its prompt is its name for a screen reader as long as it has no better one.
class RoundedTextInput : public QLineEdit {
    Q_OBJECT

public:
    explicit RoundedTextInput(const QString &prompt = {}, QWidget *parent = nullptr);

    void setPrompt(const QString &prompt);

    QSize sizeHint() const override;
};

} // namespace palvant
