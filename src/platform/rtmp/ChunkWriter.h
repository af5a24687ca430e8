#pragma once

#include "platform/rtmp/Message.h"

#include <map>

namespace palvant::rtmp {

// Cuts messages into chunks. Their headers leave out what is the same as in the message before.
class ChunkWriter {
public:
    QByteArrayList write(const Message &message);

private:
    struct Header {
        quint32 time = 0;
        quint32 stream = 0;
        qsizetype length = 0;
        MessageType type = MessageType::Audio;
    };

    std::map<quint32, Header> m_latest; // by chunk stream
    quint32 m_chunkSize = 128;
};

} // namespace palvant::rtmp
