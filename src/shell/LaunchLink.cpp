#include "shell/LaunchLink.h"

#include "lib/utils/URL.h"

#include <QRegularExpression>
#include <QStringList>
#include <QUrl>

namespace palvant::shell {

static const QString marker = "/zelpv/";

LaunchLink::LaunchLink(const QString &text) {
    URL url(text.section("#Intent;", 0, 0)); // Android adds this and more to a link
    if (url.protocol() == "zelpv" || url.protocol() == "intent")
        url.setProtocol("http");
    const QStringList path = url.path().split(marker);
    url.setPath(path.first());
    serverAddress = url.toString();
    userCode = path.value(1).trimmed();
}

LaunchLink LaunchLink::typed(const QString &entry, const QString &portal) {
    const QString text = entry.trimmed();
    const bool lacksScheme = text.contains(marker) && !text.contains("://");
    LaunchLink link(lacksScheme ? "http://" + text : text);
    if (!link.hasHost()) {
        link.serverAddress = portal;
        link.userCode = text;
    }
    return link;
}

QString LaunchLink::host() const {
    const QUrl address(serverAddress);
    return address.isValid() ? address.host() : QString();
}

QString LaunchLink::masked(const QString &address) {
    static const QRegularExpression secret("(?<=/zelpv/)[^?#]+|(?<=://)[^/?#]*(?=@)");
    return QString(address).replace(secret, "***");
}

} // namespace palvant::shell
