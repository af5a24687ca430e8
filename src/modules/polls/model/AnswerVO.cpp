#include "modules/polls/model/AnswerVO.h"

namespace palvant::polls {

void AnswerValueVO::write(ParamsReader &out) const {
    out.writeString(value);
    out.writeBoolean(free);
}

void AnswerValueVO::read(ParamsReader &in) {
    value = in.readString();
    free = in.readBoolean();
}

void AnswerVO::update(const AnswerVO &other) {
    id = other.id;
    pollId = other.pollId;
    userId = other.userId;
    userName = other.userName;
    values = other.values;
    date = other.date;
}

void AnswerVO::write(ParamsReader &out) const {
    out.writeString(id);
    out.writeString(pollId);
    out.writeString(userId);
    out.writeString(userName);
    out.writeArray(values());
    out.writeString(date);
}

void AnswerVO::read(ParamsReader &in) {
    id = in.readString();
    pollId = in.readString();
    userId = in.readString();
    userName = in.readString();
    values = in.readArray<AnswerValueVO>();
    date = in.readString();
}

} // namespace palvant::polls
