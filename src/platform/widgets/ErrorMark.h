#pragma once

#include <QWidget>

namespace palvant {

// What is wrong with what an input holds. The input is drawn as faulty, a screen reader tells the text, and
// the form item around the input shows it. An empty text takes the mark away.
void markError(QWidget *input, const QString &error);
QString errorOf(const QWidget *input);

} // namespace palvant
