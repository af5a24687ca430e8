#pragma once

#include "core/streams/IRecordNetStream.h"
#include "modules/share/model/DesktopShareArea.h"

namespace palvant::share {

// The desktop of a participant, which comes as a stream.
class StreamDesktopShareArea final : public DesktopShareArea, public IRecordNetStream {
public:
    static inline const QString STREAM = "dsk_"; // the stream's name: this and the user's id

    StreamDesktopShareArea() : DesktopShareArea(ShareAreaTypes::STREAM_DESKTOP) {}

    // The view that plays the stream makes it. When another participant is chosen, it is removed.
    Field<std::shared_ptr<NetStreamExtended>> netStream{this, "netStream"};
    Field<std::shared_ptr<NetStreamExtended>> &netStreamField() override { return netStream; }

protected:
    void changed(const QString &field) override {
        if (field == userId.name())
            removeNS();
        DesktopShareArea::changed(field);
    }
};

} // namespace palvant::share
