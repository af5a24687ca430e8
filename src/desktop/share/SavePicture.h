#pragma once

#include <QImage>
#include <QWidget>

namespace palvant::desktop {

// Asks the participant for a file, and saves the picture there: in the format of the file's ending, or as
// PNG.
void savePicture(QWidget *parent, const QString &name, const QImage &picture);

} // namespace palvant::desktop
