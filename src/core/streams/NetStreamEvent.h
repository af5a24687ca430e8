#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

class NetStreamExtended;

// Tells the whole program what a stream does, if the stream has a name.
class NetStreamEvent final : public BasicEvent {
public:
    static inline const QString CHANGED = "netStreamEventChanged"; // the server reported `info`
    static inline const QString PLAYING_CHANGED = "netStreamEventPlayingChanged";
    static inline const QString WANTED = "netStreamEventWanted"; // a view wants to show the recorded stream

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
