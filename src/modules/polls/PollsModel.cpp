#include "modules/polls/PollsModel.h"

#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::polls {

PollPointer PollsModel::getPollById(const QString &id) const {
    return pollsList.find([&](const PollVO &poll) { return poll.pollID == id; });
}

void PollsModel::addUpdatePolls(const std::vector<PollPointer> &polls) {
    for (const PollPointer &poll : polls) {
        if (const PollPointer held = getPollById(poll->pollID))
            held->update(*poll);
        else
            pollsList.append(poll);
    }
}

void PollsModel::removePoll(const QString &id) {
    closePoll(id);
    pollsList.remove(getPollById(id));
}

void PollsModel::openPoll(const QString &id, const std::vector<AnswerPointer> &answers) {
    const PollPointer poll = getPollById(id);
    if (!poll)
        return;
    activePollId = id;
    poll->open = true;
    dropActiveAnswers();
    addActivePollAnswers(answers);
}

void PollsModel::closePoll(const QString &id) {
    const PollPointer poll = getPollById(id);
    if (!poll)
        return;
    poll->open = false;
    poll->started = false;
    if (id != activePollId) // one host has closed it while another one opened the next
        return;
    activePollId = QString();
    dropActiveAnswers();
}

void PollsModel::setStarted(const QString &id, bool started) {
    if (const PollPointer poll = getPollById(id))
        poll->started = started;
}

void PollsModel::addActivePollAnswers(const std::vector<AnswerPointer> &answers) {
    std::vector<AnswerPointer> active; // some may come late, when another poll is open
    std::ranges::copy_if(answers, std::back_inserter(active),
                         [this](const AnswerPointer &answer) { return answer->pollId == activePollId; });
    activePollAnswers.addAnswers(active);
    const QString ownId = ModelsFacade::getOwnUserId();
    for (const AnswerPointer &answer : active) {
        if (answer->userId == ownId)
            activePollAnswers.updateOwnAnswer(*answer);
    }
}

void PollsModel::addAnswers(const std::vector<AnswerPointer> &answers) {
    const auto all = std::make_shared<AnswersModel>();
    all->addAnswers(answers);
    allAnswers = all;
    addActivePollAnswers(answers);
}

void PollsModel::dropActiveAnswers() {
    activePollAnswers.removeAnswers();
    activePollAnswers.clearOwnAnswer();
}

void PollsModel::clearModel() {
    BasicModel::clearModel();
    activePollId = QString();
    pollsList.clear();
    dropActiveAnswers();
    activePollAnswers.addAnswers({}); // sets the count to 0, and emits answersChanged()
    allAnswers = nullptr;
}

} // namespace palvant::polls
