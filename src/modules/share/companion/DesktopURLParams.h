#pragma once

#include <QUrl>

namespace palvant::share {

// The link that tells the newer companion where to send the screen.
struct DesktopURLParams {
    static inline const QString PROTOCOL = "deskvane";
    static inline const QString LINK = PROTOCOL + "://desktop"; // starts the companion

    QString uid, version, roomName;
    QString address; // the stream's address, followed by the arguments of the connection

    QString toString() const {
        return LINK + "?uid=" + uid + "&version=" + version +
               "&roomName=" + QString(QUrl::toPercentEncoding(roomName, "!*'()")) +
               "&address=" + QString(QUrl::toPercentEncoding(address, ";,/?:@&=+$#!*'()"));
    }
};

} // namespace palvant::share
