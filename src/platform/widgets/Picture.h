#pragma once

#include <QPixmap>

namespace palvant {

// A picture of assets/, by its file's name: "mic", "logo". What it draws in "currentColor" takes the given
// colour. It fills the size as far as its own proportions let it. An unknown name gives a null pixmap.
QPixmap picture(const QString &name, const QColor &color, QSize size, double devicePixelRatio);

// Its own size in design pixels, for pictures with proportions of their own.
QSize pictureSize(const QString &name);

} // namespace palvant
