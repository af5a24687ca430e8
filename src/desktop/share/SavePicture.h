#pragma once

#include <QImage>
#include <QWidget>

namespace palvant::desktop {

// Into a file of the participant's choice, in the format that its name says; a PNG otherwise, named so.
void savePicture(QWidget *parent, const QString &name, const QImage &picture);

} // namespace palvant::desktop
