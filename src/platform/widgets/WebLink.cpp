#include "platform/widgets/WebLink.h"

#include <QDesktopServices>

namespace palvant {

bool isWebLink(const QUrl &address) {
    return address.isValid() && (address.scheme() == "http" || address.scheme() == "https") &&
           !address.host().isEmpty();
}

void openWebLink(const QUrl &address) {
    if (isWebLink(address))
        QDesktopServices::openUrl(address);
}

} // namespace palvant
