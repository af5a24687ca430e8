#pragma once

#include <QWidget>

class QScrollArea;

namespace palvant {

// Marks an input whose value is wrong, with a text that says why. The input is drawn in red, a screen reader
// reads the text, and the form item around the input shows it. An empty text removes the mark.
void markError(QWidget *input, const QString &error);
QString errorOf(const QWidget *input);

// Scrolls to the first faulty input, to be typed into at once.
void showFirstError(QScrollArea *form);

} // namespace palvant
