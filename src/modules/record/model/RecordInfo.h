#pragma once

#include "lib/records/ParamsReader.h"

#include <QDateTime>

namespace palvant::record {

// The header of a recording.
class RecordInfo final : public WireRecord {
public:
    Field<QString> scopeName{this, "scopeName"};
    Field<QString> scopeCaption{this, "scopeCaption"}; // the title of the room
    Field<QDateTime> startDate{this, "startDate"};
    Field<QDateTime> endDate{this, "endDate"};
    // In seconds.
    Field<int> beginOffset{this, "beginOffset"};
    Field<int> endOffset{this, "endOffset"};
    Field<int> version{this, "version"};

    // In milliseconds.
    double getDuration() const;
    double getDurationByOffsets() const;
    QString toString() const;

    // As the server sends it: only the caption and the dates.
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    // As it stands in the file of a recording: all fields by their names.
    void read(const QVariantMap &members);
};

using RecordInfoPointer = std::shared_ptr<RecordInfo>;

} // namespace palvant::record
