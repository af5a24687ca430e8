#pragma once

#include <QIcon>

namespace palvant {

// A picture in assets/, by the name of its file: "mic", "logo". Where the file says "currentColor", the given
// colour is used. The picture keeps its proportions within the size. An unknown name gives a null pixmap.
QPixmap picture(const QString &name, const QColor &color, QSize size, double devicePixelRatio);

// One picture of an animation.
struct Frame {
    QPixmap picture;
    int end; // when the next one follows, in milliseconds from the beginning
};

// All frames of an animated picture, or one frame if it doesn't move. The file describes the movement with
// <animateTransform> elements, each the first element of a group of its own.
const QList<Frame> &movingPicture(const QString &name, QSize size, double devicePixelRatio);

// The picture as a QIcon, for menus and other parts of Qt. It is sharp at every size.
QIcon icon(const QString &name, const QColor &color);

// The size that the picture's file says, in design pixels.
QSize pictureSize(const QString &name);

} // namespace palvant
