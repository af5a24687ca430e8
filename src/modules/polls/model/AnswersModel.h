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

    // Of participants, whatever number of variants each has chosen. Counted by `addAnswers`.
    Field<int> totalAnswersNumber{this, "totalAnswersNumber"};
    // In the order in which they came. Only this model changes which records are in it.
    ObservableList<AnswerVO> answers;
    // The participant's own; empty until they have answered.
    AnswerVO currentOwnAnswer;

    // One that is held already takes the new values.
    void addAnswers(const std::vector<AnswerPointer> &added);
    void removeAnswers();
    void updateOwnAnswer(const AnswerVO &answer) { currentOwnAnswer.update(answer); }
    void clearOwnAnswer() { currentOwnAnswer.clear(); }

    // How often a variant was chosen, or something else written.
    int getAnswerNumberById(const QString &variant = FREE) const;
    std::vector<std::shared_ptr<FreeAnswer>> getFreeAnswers() const;

signals:
    void answersChanged();

private:
    QHash<QString, AnswerPointer> m_byId;
};

} // namespace palvant::polls
