#pragma once

#include "core/modules/BasicModel.h"
#include "modules/polls/model/AnswersModel.h"
#include "modules/polls/model/PollVO.h"

namespace palvant::polls {

using PollPointer = std::shared_ptr<PollVO>;

// The room's polls. A change to a poll that isn't in the list is ignored.
class PollsModel final : public BasicModel {
public:
    // In the order in which they came. When a poll changes, its record is updated, not replaced.
    ObservableList<PollVO> pollsList;

    // The id of the poll that everybody sees, or an empty text if no poll is open.
    Field<QString> activePollId{this, "activePollId"};
    // The answers to the active poll.
    AnswersModel activePollAnswers;
    // In a replay, the answers to all polls; otherwise a null pointer.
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
