#pragma once

#include "lib/records/ObservableList.h"
#include "modules/polls/model/AnswerVO.h"

namespace palvant::polls {

using AnswerPointer = std::shared_ptr<AnswerVO>;

// An answer in a participant's own words, as a list shows it.
class FreeAnswer final : public Record {
public:
    FreeAnswer(QString userName, QString text) : userName(std::move(userName)), text(std::move(text)) {}

    const QString userName;
    const QString text;

    QString lineOfText() const override { return userName + ": " + text; }
};

// Answers, and how many there are of each kind.
class AnswersModel final : public Record {
    Q_OBJECT

public:
    static inline const QString FREE = "free";

    // The number of participants who have answered, however many variants each has chosen. Only addAnswers()
    // counts them.
    Field<int> totalAnswersNumber{this, "totalAnswersNumber"};
    // In the order in which they came. Only this model adds and removes records.
    ObservableList<AnswerVO> answers;
    // The participant's own answer. It is empty until they have answered.
    AnswerVO currentOwnAnswer;

    // Adds new answers, and updates those that are in the list already.
    void addAnswers(const std::vector<AnswerPointer> &added);
    void removeAnswers();
    void updateOwnAnswer(const AnswerVO &answer) { currentOwnAnswer.update(answer); }
    void clearOwnAnswer() { currentOwnAnswer.clear(); }

    // How often this variant was chosen; for FREE, how often participants wrote something in their own words.
    int getAnswerNumberById(const QString &variant = FREE) const;
    std::vector<std::shared_ptr<FreeAnswer>> getFreeAnswers() const;

signals:
    void answersChanged();

private:
    using Key = std::pair<QString, QString>; // the poll, and who has answered
    QHash<Key, AnswerPointer> m_held;
};

} // namespace palvant::polls
