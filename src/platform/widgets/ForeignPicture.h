#pragma once

#include <QPixmap>

#include <functional>

class QUrl;

namespace palvant {

// Reads a picture that comes from outside: PNG, JPEG, or the first frame of a GIF. Returns a null pixmap if
// the file is damaged, too large or of another type.
QPixmap foreignPicture(const QByteArray &file);
// The same for any thread, and for files of any length. Returns a null image if one side is longer than that.
QImage readForeignPicture(const QByteArray &file, int longestSide);

// Loads such a picture from an http or https address, and calls the function once, later: with a null pixmap
// if there is no picture. If the receiver is deleted before that, the function isn't called.
void loadForeignPicture(const QUrl &address, QObject *receiver, std::function<void(const QPixmap &)> loaded);

} // namespace palvant
