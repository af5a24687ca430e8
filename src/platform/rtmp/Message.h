#pragma once

#include <QByteArray>
#include <QMetaType>

namespace palvant::rtmp {

// The types of messages, with the numbers that the protocol gives them.
enum class MessageType : quint8 {
    ChunkSize = 1,
    Abort = 2,
    Acknowledgement = 3,
    UserControl = 4,
    WindowSize = 5,
    PeerBandwidth = 6,
    Audio = 8,
    Video = 9,
    Data3 = 15,
    Command3 = 17,
    Data0 = 18,
    Command0 = 20,
    Aggregate = 22,
};

struct Message {
    static constexpr qsizetype kGreatestLength = 0xffffff; // of the body

    MessageType type = MessageType::Audio;
    quint32 time = 0; // milliseconds
    QByteArray body;
    quint32 stream = 0;
};

} // namespace palvant::rtmp

Q_DECLARE_METATYPE(palvant::rtmp::Message)
