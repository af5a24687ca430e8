#include "room/modules/Polls.h"

#include "room/Room.h"

namespace palvant::room {

Polls::Polls(Room &room) : Module(room, "polls") {
    on("getPolls", &Polls::getPolls);
    on("getPollAnswers", &Polls::getPollAnswers);
    on("getAnswers", &Polls::getAnswers);
    on("createPoll", &Polls::createPoll);
    on("updatePoll", &Polls::updatePoll);
    on("openPoll", &Polls::openPoll);
    on("closePoll", &Polls::closePoll);
    on("startPoll", &Polls::startPoll);
    on("stopPoll", &Polls::stopPoll);
    on("processPollAnswer", &Polls::processPollAnswer);
}

void Polls::add(const Poll &poll) {
    m_polls.push_back(poll);
    call("addPolls", {values(std::vector{poll})});
}

// Who answers again has changed the answer.
void Polls::answer(PollAnswer answer) {
    const auto held = std::ranges::find_if(m_answers, [&](const PollAnswer &earlier) {
        return earlier.pollId == answer.pollId && earlier.userId == answer.userId;
    });
    answer.id = held == m_answers.end() ? QString("a%1").arg(++m_lastId) : held->id;
    if (held == m_answers.end())
        m_answers.push_back(answer);
    else
        *held = answer;
    call("addActivePollAnswers", {values(std::vector{answer})});
}

std::vector<Poll> Polls::getPolls(Client &) {
    return m_polls;
}

std::vector<PollAnswer> Polls::getPollAnswers(Client &, const QString &id) {
    std::vector<PollAnswer> answers;
    std::ranges::copy_if(m_answers, std::back_inserter(answers),
                         [&](const PollAnswer &answer) { return answer.pollId == id; });
    return answers;
}

std::vector<PollAnswer> Polls::getAnswers(Client &) {
    return m_answers;
}

void Polls::createPoll(Client &, const Poll &poll) {
    Poll created = poll;
    created.id = QString("p%1").arg(++m_lastId);
    for (std::size_t i = 0; i < created.variants.size(); ++i)
        created.variants[i].value = QString::number(i + 1);
    add(created);
}

void Polls::updatePoll(Client &, const Poll &changed) {
    poll(changed.id) = changed;
    call("updatePolls", {values(std::vector{changed})});
}

void Polls::openPoll(Client &client, const QString &id) {
    for (Poll &other : m_polls)
        other.open = false;
    poll(id).open = true;
    call("openPoll", {id, values(getPollAnswers(client, id))});
}

void Polls::closePoll(Client &, const QString &id) {
    poll(id).open = false;
    poll(id).started = false;
    call("closePoll", {id});
}

void Polls::startPoll(Client &, const QString &id) {
    poll(id).started = true;
    call("startPoll", {id});
}

void Polls::stopPoll(Client &, const QString &id) {
    poll(id).started = false;
    call("stopPoll", {id});
}

void Polls::processPollAnswer(Client &client, const PollAnswer &answer) {
    if (!poll(answer.pollId).started)
        throw ArgumentError("the poll is not running");
    PollAnswer given = answer;
    given.userId = client.userId;
    this->answer(given);
}

Poll &Polls::poll(const QString &id) {
    const auto found = std::ranges::find(m_polls, id, &Poll::id);
    if (found == m_polls.end())
        throw ArgumentError("no poll " + id);
    return *found;
}

} // namespace palvant::room
