#pragma once

#include "platform/rtmp/ChunkReader.h"
#include "platform/rtmp/ChunkWriter.h"
#include "platform/rtmp/Handshake.h"
#include "platform/rtmp/Transport.h"

#include <QList>

namespace palvant::rtmp {

// Carries messages over a transport. It greets the other end, and handles the messages that only keep the
// line going. Pictures are large: on a slow line their chunks wait here, and sound and calls go out between
// them.
class Link {
public:
    Link(Transport *transport, Handshake::Side side); // takes the transport
    ~Link();
    Q_DISABLE_COPY(Link)

    void send(const Message &message);          // can be called before the other end has greeted
    void send(MessageType type, quint32 value); // a control message
    void write(const QByteArray &garbage);      // sends it as it is
    std::optional<Message> take();              // no value: no message for now, or the link has ended
    void sendPictures();                        // as many of their chunks as the line can take now
    qsizetype unsent() const;
    bool hasEnded() const { return m_reason.has_value(); }
    QString reason() const { return m_reason.value_or(QString()); }

private:
    std::optional<Message> next();
    void finishPictures();
    void greet(const QByteArray &bytes);
    void acknowledge(qsizetype received);
    bool keepsGoing(const Message &message);
    void unfold(const Message &aggregate);

    Transport *const m_transport;
    std::optional<QString> m_reason; // set when the link has ended

    std::optional<Handshake> m_handshake; // empty after the greeting
    QByteArray m_greeting;                // what has come of the greeting
    QByteArray m_waiting;                 // sent after the greeting

    ChunkReader m_reader;
    ChunkWriter m_writer;
    struct Chunk {
        quint32 stream;
        QByteArray bytes;
    };
    QList<Chunk> m_pictures; // they wait for room on the line
    QList<Message> m_unfolded;

    quint32 m_received = 0; // after 4 GB it begins again at 0, as at the other end
    quint32 m_acknowledged = 0;
    quint32 m_window;
    quint32 m_bandwidth = 0;
};

} // namespace palvant::rtmp
