#pragma once

#include "platform/rtmp/Message.h"

#include <map>
#include <optional>

namespace palvant::rtmp {

// Puts messages together from the chunks in which they travel. The chunks of several messages can take turns.
// Messages that only concern the chunks (a new size, or a message that is given up) are handled here.
class ChunkReader {
public:
    void add(const QByteArray &bytes);
    std::optional<Message> next(); // no value: more bytes are needed. Throws ProtocolError

private:
    // What the headers of a chunk stream have said so far. Later headers only say what changes.
    struct Header {
        MessageType type = MessageType::Audio;
        quint32 time = 0;
        quint32 stream = 0;
        quint32 length = 0;
        quint32 step = 0; // from its time to that of the next message
        std::optional<quint32> extendedTime;
    };
    struct ChunkStream {
        Header header;
        QByteArray body;       // what has come of the present message
        bool underWay = false; // whether that message is unfinished
    };

    bool readHeader();
    std::optional<Message> finish();
    void obey(const Message &message);
    void drop(ChunkStream &stream);

    QByteArray m_input;
    qsizetype m_position = 0;
    std::map<quint32, ChunkStream> m_streams;
    ChunkStream *m_current = nullptr; // the stream whose chunk is being read
    quint32 m_left = 0;               // bytes of that chunk still to come
    quint32 m_chunkSize = 128;
    qsizetype m_unfinished = 0; // bytes of all unfinished messages
};

} // namespace palvant::rtmp
