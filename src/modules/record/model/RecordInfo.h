#pragma once

#include "lib/records/ParamsReader.h"

#include <QDateTime>

namespace palvant::record {

// The header of a recording.
class RecordInfo final : public WireRecord {
public:
    Field<QString> scopeName{this, "scopeName"};
    Field<QString> scopeCaption{this, "scopeCaption"}; // the room's
    Field<QDateTime> startDate{this, "startDate"};
    Field<QDateTime> endDate{this, "endDate"};
    // Seconds.
    Field<int> beginOffset{this, "beginOffset"};
    Field<int> endOffset{this, "endOffset"};
    Field<int> version{this, "version"};

    // Milliseconds.
    double getDuration() const;
    double getDurationByOffsets() const;
    QString toString() const;

    // Only the caption and the dates travel.
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    // From a recording's file: all that has a name there.
    void read(const QVariantMap &members);
};

using RecordInfoPointer = std::shared_ptr<RecordInfo>;

} // namespace palvant::record
