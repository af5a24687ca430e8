#pragma once

#include <QUrl>

namespace palvant {

// Of what others write, only the addresses of pages open.
bool isWebLink(const QUrl &address);
void openWebLink(const QUrl &address);

} // namespace palvant
