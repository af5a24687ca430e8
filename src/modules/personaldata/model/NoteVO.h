#pragma once

#include "lib/records/ParamsReader.h"

#include <QDateTime>

namespace palvant::personaldata {

// A note about a participant.
class NoteVO final : public PlainRecord<NoteVO> {
public:
    void updateNote(const NoteVO &note) { update(note); }

    QDateTime localDate() const;
    QString dateFormated() const; // "2015-10-01 09:05:00"

    Field<QString> noteUid{this, "noteUid"};
    Field<QString> userId{this, "userId"};
    Field<QString> date{this, "date", "0"}; // milliseconds since the epoch
    Field<QString> tone{this, "tone"};
    Field<QString> note{this, "note"};
    Field<QString> authorId{this, "authorId"};
    auto fields() { return std::tie(noteUid, userId, date, tone, note, authorId); }
};

} // namespace palvant::personaldata
