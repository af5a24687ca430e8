#include "modules/personaldata/model/NoteVO.h"

#include "core/session/TimeManager.h"

namespace palvant::personaldata {

void NoteVO::read(ParamsReader &in) {
    for (Field<QString> *field : {&noteUid, &userId, &date, &tone, &note, &authorId})
        *field = in.readString();
}

void NoteVO::write(ParamsReader &out) const {
    for (const Field<QString> *field : {&noteUid, &userId, &date, &tone, &note, &authorId})
        out.writeString(*field);
}

void NoteVO::updateNote(const NoteVO &other) {
    noteUid = other.noteUid;
    userId = other.userId;
    date = other.date;
    tone = other.tone;
    note = other.note;
    authorId = other.authorId;
}

std::shared_ptr<NoteVO> NoteVO::clone() const {
    const auto copy = std::make_shared<NoteVO>();
    copy->updateNote(*this);
    return copy;
}

QDateTime NoteVO::localDate() const {
    return TimeManager::getLocalTime(date);
}

QString NoteVO::dateFormated() const {
    return TimeManager::getDateTime(date);
}

} // namespace palvant::personaldata
