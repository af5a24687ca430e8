#pragma once

#include "lib/records/ObservableList.h"
#include "modules/polls/model/VariantVO.h"

namespace palvant::polls {

using VariantPointer = std::shared_ptr<VariantVO>;

// The server's names for the kinds of polls: a participant can choose one answer, or several.
struct PollType {
    static inline const QString SINGLE = "org.zelvora.palvant.modules.polls.model.SinglePoll";
    static inline const QString MULTIPLE = "org.zelvora.palvant.modules.polls.model.MultiplyPoll";
};

// A question to the room.
class PollVO final : public WireRecord {
public:
    Field<QString> pollID{this, "pollID"}; // empty while the poll is being made
    Field<QString> name{this, "name"};     // the question
    Field<QString> type{this, "type"};
    Field<bool> open{this, "open"}; // shown to everybody
    UndoField<bool> showResults{this, "showResults"};
    Field<bool> freeAnswer{this, "freeAnswer"}; // participants may answer in their own words
    Field<bool> started{this, "started"};       // participants may answer now
    ObservableList<VariantVO> variants;

    void update(const PollVO &other);
    // A variant that stays keeps its record and its place. New variants are added at the end.
    void updateVariants(const std::vector<VariantPointer> &incoming);
    VariantPointer getVariantByValue(const QString &value) const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return name; }
};

} // namespace palvant::polls
