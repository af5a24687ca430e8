#pragma once

#include <QString>

namespace palvant {

// The parts of the chosen address, and the room.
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
