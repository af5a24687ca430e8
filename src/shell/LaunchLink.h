#pragma once

#include <QString>

namespace palvant::shell {

// A link that leads into a room: "zelpv://portal.example/m/zelpv/CODE".
struct LaunchLink {
    explicit LaunchLink(const QString &text);

    // Whether it leads to any server at all.
    bool hasHost() const;

    QString serverAddress;
    QString userCode; // as it stands there; empty when there is none

    // An address as the log may hold it: without a code or a password.
    static QString masked(const QString &address);
};

} // namespace palvant::shell
