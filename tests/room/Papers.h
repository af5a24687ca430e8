#pragma once

#include <QByteArray>
#include <QStringList>

namespace palvant::room {

// A presentation in the server's format: the number of pages, and then a picture of each page with its size
// in front.
QByteArray presentation(int pages);

// A document in the server's format, which is PDF. The first line of each page is its heading.
QByteArray document(const std::vector<QStringList> &pages);

} // namespace palvant::room
