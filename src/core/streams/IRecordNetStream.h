#pragma once

#include "core/streams/NetStreamExtended.h"

namespace palvant {

// Records that own a stream, by which the replay finds it. They hand out fields of theirs.
class IRecordNetStream {
public:
    virtual ~IRecordNetStream() = default;

    virtual Field<std::shared_ptr<NetStreamExtended>> &netStreamField() = 0;

    // A new stream in place of the one before.
    void createNS();
    void removeNS();
};

// A broadcast slot, whose stream is "stream$" and the user's id.
class ITranslationVO : public IRecordNetStream {
public:
    virtual Field<QString> &userIdField() = 0;
};

// A shared video, whose stream is "video" and the area's id.
class IVideoShareArea : public IRecordNetStream {
public:
    virtual Field<QString> &idField() = 0;
    virtual Field<bool> &isPlayingField() = 0;
    virtual Field<int> &offsetTimeField() = 0; // milliseconds
};

} // namespace palvant
