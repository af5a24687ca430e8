#pragma once

#include <QByteArray>
#include <QStringList>

namespace palvant::room {

// A presentation as the server makes it: how many pages there are, then each as a picture with its size
// before it.
QByteArray presentation(int pages);

// A document as the server makes it: a PDF file, in which the first line of each page is its heading.
QByteArray document(const std::vector<QStringList> &pages);

} // namespace palvant::room
