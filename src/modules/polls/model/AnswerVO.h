#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::polls {

// A variant that a participant has chosen, or what they have written themselves.
struct AnswerValueVO final : PlainRecord<AnswerValueVO, IConvertable> {
    QString value; // the variant's id, or the text
    bool free = false;
    auto fields() { return std::tie(value, free); }
};

// What one participant has answered to one poll.
class AnswerVO final : public PlainRecord<AnswerVO> {
public:
    Field<QString> id{this, "id"}; // given by the server; empty in an answer that is sent
    Field<QString> pollId{this, "pollId"};
    Field<QString> userId{this, "userId"};
    Field<QString> userName{this, "userName"}; // the name at the time of the answer
    Field<std::vector<std::shared_ptr<AnswerValueVO>>> values{this, "values"};
    Field<QString> date{this, "date"}; // in milliseconds since 1970
    auto fields() { return std::tie(id, pollId, userId, userName, values, date); }

    void clear() { update(AnswerVO()); }
    QString lineOfText() const override { return userName; }
};

} // namespace palvant::polls
