#pragma once

#include "core/modules/BasicModel.h"
#include "modules/polls/model/AnswersModel.h"
#include "modules/polls/model/PollVO.h"

namespace palvant::polls {

using PollPointer = std::shared_ptr<PollVO>;

// The room's polls. Changes to unknown ones are ignored.
class PollsModel final : public BasicModel {
public:
    // In the order in which they came. A poll keeps its record.
    ObservableList<PollVO> pollsList;

    // The poll that everybody sees; empty when there is none.
    Field<QString> activePollId{this, "activePollId"};
    // The answers to it.
    AnswersModel activePollAnswers;
    // To all polls, in a replay; none otherwise.
    Field<std::shared_ptr<AnswersModel>> allAnswers{this, "allAnswers"};

    PollPointer getPollById(const QString &id) const;
    PollPointer getActivePoll() const { return getPollById(activePollId); }

    void addUpdatePolls(const std::vector<PollPointer> &polls);
    void removePoll(const QString &id);
    void openPoll(const QString &id, const std::vector<AnswerPointer> &answers);
    void closePoll(const QString &id);
    void startPoll(const QString &id) { setStarted(id, true); }
    void stopPoll(const QString &id) { setStarted(id, false); }

    void addActivePollAnswers(const std::vector<AnswerPointer> &answers);
    void addAnswers(const std::vector<AnswerPointer> &answers);

    void clearModel() override;

private:
    void setStarted(const QString &id, bool started);
    void dropActiveAnswers();
};

} // namespace palvant::polls
