#pragma once

#include "platform/rtmp/Message.h"

#include <map>
#include <optional>

namespace palvant::rtmp {

// Puts messages together from the chunks in which they travel, whose streams take turns.
// What only concerns the chunks themselves (their size, a message given up) stays here.
class ChunkReader {
public:
    void add(const QByteArray &bytes);
    std::optional<Message> next(); // none: more bytes are needed. Throws ProtocolError

private:
    // Later headers of a chunk stream only say what changes.
    struct Header {
        MessageType type = MessageType::Audio;
        quint32 time = 0;
        quint32 stream = 0;
        quint32 length = 0;
        quint32 step = 0; // to the time of the next message
        std::optional<quint32> extendedTime;
    };
    struct ChunkStream {
        Header header;
        QByteArray body; // of the message that is under way
        bool underWay = false;
    };

    bool readHeader();
    std::optional<Message> finish();
    void obey(const Message &message);
    void drop(ChunkStream &stream);

    QByteArray m_input;
    qsizetype m_position = 0;
    std::map<quint32, ChunkStream> m_streams;
    ChunkStream *m_current = nullptr; // the one whose chunk is being read
    quint32 m_left = 0;               // bytes of that chunk still to come
    quint32 m_chunkSize = 128;
    qsizetype m_unfinished = 0; // bytes held for all messages under way
};

} // namespace palvant::rtmp
