#pragma once

#include "platform/rtmp/ChunkReader.h"
#include "platform/rtmp/ChunkWriter.h"
#include "platform/rtmp/Handshake.h"
#include "platform/rtmp/Transport.h"

#include <QList>

namespace palvant::rtmp {

// Carries messages over a transport: greets the other end, and answers all that only keeps the line going.
// Pictures are large: on a slow line their chunks wait here, and sound and calls go out between them.
class Link {
public:
    Link(Transport *transport, Handshake::Side side); // takes the transport
    ~Link();
    Q_DISABLE_COPY(Link)

    void send(const Message &message);          // may begin before the other end has greeted
    void send(MessageType type, quint32 value); // a control message
    void write(const QByteArray &garbage);      // as it stands
    std::optional<Message> take();              // none: no more for now, or it has ended
    void sendPictures();                        // as much of them as the line is free for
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
    std::optional<QString> m_reason; // set at the end

    std::optional<Handshake> m_handshake; // until it is done
    QByteArray m_greeting;                // what has come of it
    QByteArray m_waiting;                 // goes out after it

    ChunkReader m_reader;
    ChunkWriter m_writer;
    struct Chunk {
        quint32 stream;
        QByteArray bytes;
    };
    QList<Chunk> m_pictures; // that wait for room on the line
    QList<Message> m_unfolded;

    quint32 m_received = 0; // counts on from the start after 4 GB, as the other end does
    quint32 m_acknowledged = 0;
    quint32 m_window;
    quint32 m_bandwidth = 0;
};

} // namespace palvant::rtmp
