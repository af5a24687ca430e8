#pragma once

#include <QIcon>

namespace palvant {

// A picture of assets/, by its file's name: "mic", "logo". What it draws in "currentColor" takes the given
// colour. It fills the size as far as its own proportions let it. An unknown name gives a null pixmap.
QPixmap picture(const QString &name, const QColor &color, QSize size, double devicePixelRatio);

// A moment of a picture that moves.
struct Frame {
    QPixmap picture;
    int end; // in milliseconds from the beginning
};

// Once around; what stands still has one frame. It moves as its file says, where each <animateTransform> is
// the first element of a group of its own.
const QList<Frame> &movingPicture(const QString &name, QSize size, double devicePixelRatio);

// The same for menus and all else of Qt's that takes an icon, sharp at every size.
QIcon icon(const QString &name, const QColor &color);

// Its own size in design pixels, for pictures with proportions of their own.
QSize pictureSize(const QString &name);

} // namespace palvant
