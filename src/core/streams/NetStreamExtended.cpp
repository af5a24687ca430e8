#include "core/streams/NetStreamExtended.h"

#include "core/PlayerType.h"
#include "core/streams/NetStreamEvent.h"
#include "platform/rtmp/Connection.h"

namespace palvant {

NetStreamExtended::NetStreamExtended(rtmp::Connection *connection)
    : m_connection(connection), m_stream(connection), m_player(&m_stream), m_publisher(&m_stream) {
    connect(&m_stream, &rtmp::Stream::reported, this, &NetStreamExtended::reported);
    connect(&m_watch, &Timer::ticked, this, &NetStreamExtended::tick);
    m_watch.start();
}

NetStreamExtended::~NetStreamExtended() {
    clear();
}

void NetStreamExtended::play(const QString &name, double start) {
    m_stream.play(name, start);
}

void NetStreamExtended::publish(const QString &name) {
    m_stream.publish(name);
}

void NetStreamExtended::close() {
    m_stream.close();
    playing = false;
}

void NetStreamExtended::clear() {
    close();
    m_watch.stop();
    data = nullptr;
}

void NetStreamExtended::testVideoBytes() {}

void NetStreamExtended::tick() {
    if (!m_connection || !m_connection->isConnected())
        return clear();
    data()->setData(m_player);
}

} // namespace palvant
