#pragma once

#include <QFont>
#include <QTextOption>

class QTextDocument;

namespace palvant {

// Texts that others write can be of any length. These functions keep them from holding up the program.

inline constexpr qsizetype longestShown = 10'000; // characters
inline constexpr qsizetype longestLine = 1000;    // wider than any screen

// The text, or its beginning and an ellipsis if it is longer.
QString shownPart(const QString &text, qsizetype longest = longestShown);

// How to lay out a text of several lines. A usual text has fine spaces between its letters, and its lines
// break between words. But the spaces take most of the time, so a long text does without. And Qt looks for
// the end of a long word again in each line: a word of 300,000 letters takes it ten seconds. A text with such
// a word breaks anywhere.
QFont fontFor(const QString &text, QFont font);
QTextOption::WrapMode wrapModeFor(const QString &text);
// How high the text is when its lines are as wide as this.
int heightOfLines(const QString &text, const QFont &font, int width);
// From now on, this document is laid out so.
void layOutQuickly(QTextDocument *document);

} // namespace palvant
