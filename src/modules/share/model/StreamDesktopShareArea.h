#pragma once

#include "core/streams/IRecordNetStream.h"
#include "modules/share/model/DesktopShareArea.h"

namespace palvant::share {

// The desktop of a participant, as the stream "dsk_" and the user's id.
class StreamDesktopShareArea final : public DesktopShareArea, public IRecordNetStream {
public:
    static inline const QString STREAM = "dsk_"; // its name begins so, and ends with the user's id

    StreamDesktopShareArea() : DesktopShareArea(ShareAreaTypes::STREAM_DESKTOP) {}

    // Whoever plays it makes the stream. It ends with the choice of the participant.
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
