#pragma once

#include "platform/widgets/Pastable.h"

#include <QPlainTextEdit>

namespace palvant {

// A text field of several lines. It grows with its text, up to the given number of lines (0: without a
// limit). Screen readers use its prompt as its name.
class TextAreaExtended : public Pastable<QPlainTextEdit> {
    Q_OBJECT

public:
    explicit TextAreaExtended(int maxHeightInLines = 0, QWidget *parent = nullptr);

    // If this is off, the field always has its greatest height. Without a limit that is eight lines.
    void setAutoResize(bool autoResize);

    void setPrompt(const QString &prompt);

    // Makes the word that an input method is still composing part of the text. The field keeps the focus.
    void completeWord();

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return {sizeHint().width() / 2, sizeHint().height()}; }

protected:
    void inputMethodEvent(QInputMethodEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void fit();

    const int m_maxHeightInLines;
    bool m_autoResize = true;
    int m_lines = 1;
    QString m_completed; // the word that the input method may complete once more
};

} // namespace palvant
