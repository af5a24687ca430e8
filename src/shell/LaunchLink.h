#pragma once

#include <QString>

namespace palvant::shell {

// A link that leads into a room: "zelpv://portal.example/m/zelpv/CODE".
struct LaunchLink {
    LaunchLink() = default;
    explicit LaunchLink(const QString &text);
    // Reads what a participant has typed or pasted: a link, or only the code of a room at this portal.
    static LaunchLink typed(const QString &entry, const QString &portal);

    // The server that the link names, as participants know it. Empty if the link names none.
    QString host() const;
    bool hasHost() const { return !host().isEmpty(); }
    bool operator==(const LaunchLink &) const = default;

    QString serverAddress;
    QString userCode; // as in the link, without blanks around it; empty if the link has no code

    // The address for the log, without the code and the password.
    static QString masked(const QString &address);
};

} // namespace palvant::shell
