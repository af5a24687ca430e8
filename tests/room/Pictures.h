#pragma once

#include <QByteArray>
#include <QString>

namespace palvant::room {

// Drawn pictures, as PNG files.
QByteArray badge(const QString &colour);
QByteArray portrait(int number);
QByteArray slide(int number);

} // namespace palvant::room
