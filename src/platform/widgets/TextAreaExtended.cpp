#include "platform/widgets/TextAreaExtended.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QScrollBar>
#include <QTextBlock>

namespace palvant {

static constexpr theme::Size inset{16, 4};

TextAreaExtended::TextAreaExtended(int maxHeightInLines, QWidget *parent)
    : Pastable(parent), m_maxHeightInLines(maxHeightInLines) {
    setTabChangesFocus(true);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    document()->setDocumentMargin(0);
    setFrameStyle(frameStyle()); // measures the frame again: only now does the style see a text area
    // A single line is as tall as a button, with its text in the middle.
    const int above = (dp(theme::touch) - fontMetrics().lineSpacing()) / 2 - frameWidth();
    // If the last line only just fits, Qt thinks that it doesn't. So there are two pixels more.
    setViewportMargins(dp(inset), above, dp(inset), above - 2);
    connect(this, &QPlainTextEdit::textChanged, this, &TextAreaExtended::fit);
    // Qt does this only for keys, not for text that is inserted.
    connect(this, &QPlainTextEdit::cursorPositionChanged, this, &QPlainTextEdit::ensureCursorVisible);
}

void TextAreaExtended::setPrompt(const QString &prompt) {
    setPlaceholderText(prompt);
    viewport()->update(); // Qt forgets this
    setAccessibleName(prompt);
}

void TextAreaExtended::setAutoResize(bool autoResize) {
    m_autoResize = autoResize;
    fit();
}

// Qt can ask the input method to do this, but fcitx ignores it. So the field does it itself.
void TextAreaExtended::completeWord() {
    const QString word = textCursor().block().layout()->preeditAreaText();
    if (word.isEmpty())
        return;
    QInputMethodEvent completion;
    completion.setCommitString(word);
    QPlainTextEdit::inputMethodEvent(&completion);
    m_completed = word;
    QGuiApplication::inputMethod()->reset();
}

// An input method that is reset completes the word, too: fcitx at once, and ibus a moment later, when the
// text may have been sent.
void TextAreaExtended::inputMethodEvent(QInputMethodEvent *event) {
    if (!event->preeditString().isEmpty())
        m_completed.clear();
    else if (!event->commitString().isEmpty() && event->commitString() == std::exchange(m_completed, {}))
        return;
    QPlainTextEdit::inputMethodEvent(event);
}

QSize TextAreaExtended::sizeHint() const {
    return {dp(4 * theme::touch), dp(theme::touch) + (m_lines - 1) * fontMetrics().lineSpacing()};
}

void TextAreaExtended::resizeEvent(QResizeEvent *event) {
    QPlainTextEdit::resizeEvent(event);
    fit();
    // When a new line came, Qt scrolled the text, because the field had not grown yet.
    verticalScrollBar()->setValue(0);
    ensureCursorVisible();
}

// Qt counts the height of a plain text in lines.
void TextAreaExtended::fit() {
    const int all = std::max(1, int(document()->size().height()));
    const int most = m_maxHeightInLines > 0 ? m_maxHeightInLines : m_autoResize ? all + 1 : 8;
    const int lines = m_autoResize ? std::min(all, most) : most;
    setVerticalScrollBarPolicy(lines < most ? Qt::ScrollBarAlwaysOff : Qt::ScrollBarAsNeeded);
    if (std::exchange(m_lines, lines) != lines)
        updateGeometry();
}

} // namespace palvant
