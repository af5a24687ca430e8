#include "modules/polls/model/AnswersModel.h"

namespace palvant::polls {

// A participant who joins while others answer gets some answers twice, and an answer that was changed may
// come with another id. So each participant has one answer to a poll, which is updated.
void AnswersModel::addAnswers(const std::vector<AnswerPointer> &added) {
    std::vector<AnswerPointer> novel;
    for (const AnswerPointer &answer : added) {
        const Key key{answer->pollId, answer->userId->isEmpty() ? answer->id : answer->userId};
        if (const AnswerPointer held = m_held.value(key)) {
            held->update(*answer);
            continue;
        }
        if (!key.second.isEmpty())
            m_held.insert(key, answer);
        novel.push_back(answer);
    }
    answers.append(novel);
    totalAnswersNumber = int(answers.size());
    emit answersChanged();
}

void AnswersModel::removeAnswers() {
    m_held.clear();
    answers.clear();
}

int AnswersModel::getAnswerNumberById(const QString &variant) const {
    int number = 0;
    for (const AnswerPointer &answer : answers) {
        number += int(std::ranges::count_if(answer->values(), [&](const auto &value) {
            return value->free ? variant == FREE : value->value == variant;
        }));
    }
    return number;
}

std::vector<std::shared_ptr<FreeAnswer>> AnswersModel::getFreeAnswers() const {
    std::vector<std::shared_ptr<FreeAnswer>> all;
    for (const AnswerPointer &answer : answers) {
        for (const auto &value : answer->values()) {
            if (value->free)
                all.push_back(std::make_shared<FreeAnswer>(answer->userName, value->value));
        }
    }
    return all;
}

} // namespace palvant::polls
