#include "modules/personaldata/model/NoteVO.h"

#include "core/session/TimeManager.h"

namespace palvant::personaldata {

QDateTime NoteVO::localDate() const {
    return TimeManager::getLocalTime(date);
}

QString NoteVO::dateFormated() const {
    return TimeManager::getDateTime(date);
}

} // namespace palvant::personaldata
