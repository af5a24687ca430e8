#pragma once

#include <QString>

namespace palvant {

// The address that was chosen, taken apart, and the room.
struct ConnectionInfo {
    QString address = "";
    QString protocol = "";
    QString port = "";
    QString appName = "";
    QString room = "";

    QString toString() const {
        return "address: " + address + ", protocol: " + protocol + ", port: " + port +
               ", appName: " + appName + ", room: " + room;
    }
};

} // namespace palvant
