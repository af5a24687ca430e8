#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

class NetStreamExtended;

// What a stream that has a name tells the whole program.
class NetStreamEvent final : public BasicEvent {
public:
    static inline const QString CHANGED = "netStreamEventChanged"; // the server reported `info`
    static inline const QString PLAYING_CHANGED = "netStreamEventPlayingChanged";
    static inline const QString WANTED = "netStreamEventWanted"; // a view waits for the recorded one

    NetStreamEvent(const QString &type, NetStreamExtended *netStream, QString name, QString info = {})
        : BasicEvent(type), m_netStream(netStream), m_name(std::move(name)), m_info(std::move(info)) {}

    NetStreamExtended *netStream() const { return m_netStream; }
    const QString &name() const { return m_name; }
    const QString &info() const { return m_info; }

private:
    NetStreamExtended *m_netStream;
    QString m_name;
    QString m_info;
};

} // namespace palvant
