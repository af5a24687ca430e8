#pragma once

#include <QString>

namespace palvant::shell {

// A link that leads into a room: "zelpv://portal.example/m/zelpv/CODE".
struct LaunchLink {
    explicit LaunchLink(const QString &text);

    // Whether the link names a server.
    bool hasHost() const;

    QString serverAddress;
    QString userCode; // as in the link, without blanks around it; empty if the link has no code

    // The address for the log, without the code and the password.
    static QString masked(const QString &address);
};

} // namespace palvant::shell
