#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::conference {

class ConferenceSettings final : public WireRecord {
public:
    static inline const QString PREMODERATION = "preModeration", POSTMODERATION = "postModeration";

    // Whether broadcasters wait for the host's consent.
    Field<QString> moderation{this, "moderation", POSTMODERATION};

    void update(const ConferenceSettings &other) { moderation = other.moderation; }
    void clearInit() { moderation = POSTMODERATION; }

    void write(ParamsReader &out) const override { out.writeString(moderation); }
    void read(ParamsReader &in) override { moderation = in.readString(); }
};

} // namespace palvant::conference
