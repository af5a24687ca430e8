#pragma once

#include "core/connection/ParamsReader.h"

#include <QDateTime>

namespace palvant::personaldata {

// A note about a participant.
class NoteVO final : public WireRecord {
public:
    void read(ParamsReader &in) override;
    void write(ParamsReader &out) const override;

    void updateNote(const NoteVO &note);
    std::shared_ptr<NoteVO> clone() const;

    QDateTime localDate() const;
    QString dateFormated() const; // "2015-10-01 09:05:00"

    Field<QString> noteUid{this, "noteUid"};
    Field<QString> userId{this, "userId"};
    Field<QString> date{this, "date", "0"}; // milliseconds since the epoch
    Field<QString> tone{this, "tone"};
    Field<QString> note{this, "note"};
    Field<QString> authorId{this, "authorId"};
};

} // namespace palvant::personaldata
