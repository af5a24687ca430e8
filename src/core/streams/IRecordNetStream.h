#pragma once

#include "core/streams/NetStreamExtended.h"

namespace palvant {

// A record that owns a stream. Through this class, the replay finds the stream and the fields that it needs.
class IRecordNetStream {
public:
    virtual ~IRecordNetStream() = default;

    virtual Field<std::shared_ptr<NetStreamExtended>> &netStreamField() = 0;

    // Makes a new stream in place of the old one.
    void createNS();
    void removeNS();
};

// A participant's broadcast. The name of its stream is "stream$" and the user's id.
class ITranslationVO : public IRecordNetStream {
public:
    virtual Field<QString> &userIdField() = 0;
};

// A window with a shared video. The name of its stream is "video" and the window's id.
class IVideoShareArea : public IRecordNetStream {
public:
    virtual Field<QString> &idField() = 0;
    virtual Field<bool> &isPlayingField() = 0;
    virtual Field<int> &offsetTimeField() = 0; // milliseconds
};

} // namespace palvant
