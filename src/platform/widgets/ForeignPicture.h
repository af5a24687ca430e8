#pragma once

#include <QPixmap>

#include <functional>

class QUrl;

namespace palvant {

// A picture file from outside: PNG, JPEG or GIF, of which the first frame counts. One that is damaged, of
// another kind or too large gives a null pixmap.
QPixmap foreignPicture(const QByteArray &file);
// The same for any thread, and for files of any length. Null when a side is longer.
QImage readForeignPicture(const QByteArray &file, int longestSide);

// Loads such a file from an http or https address. The function runs once, later, unless the receiver ends
// before; with a null pixmap when there is no picture.
void loadForeignPicture(const QUrl &address, QObject *receiver, std::function<void(const QPixmap &)> loaded);

} // namespace palvant
