#pragma once

#include <QUrl>

namespace palvant {

// Of the links that other people write, only those to http and https addresses can be opened.
bool isWebLink(const QUrl &address);
void openWebLink(const QUrl &address);

} // namespace palvant
