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
    // The latest header of a chunk stream, which later ones only amend, and the message that is under way.
    struct ChunkStream {
        Message message;
        quint32 length = 0;
        quint32 delta = 0;
        std::optional<quint32> extendedTime;
        bool underWay = false;
    };

    bool readHeader();
    std::optional<Message> finish();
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
