#pragma once

#include "core/modules/BasicController.h"
#include "core/modules/SentChanges.h"
#include "modules/polls/PollsModel.h"

namespace palvant::polls {

class PollEvent;

// Sends what the participant does, and applies what the server says. Sending changes nothing in the model.
class PollsController final : public Controller<PollsModel> {
    Q_OBJECT

public:
    PollsController();

    void getData() override;
    void leaveRoom() override;

    void createPoll(const PollVO &poll);
    void processAnswer(const AnswerVO &answer);

    // These do nothing if the participant doesn't manage the room.
    void closePollFromView(const QString &id);
    void startPollFromView(const PollVO &poll);
    void stopPollFromView(const PollVO &poll);
    void updatePollFromView(const PollVO &poll);

signals:
    // The server has added a poll that the participant has created.
    void pollCreated(const PollPointer &poll);
    // The server has not accepted the participant's answer.
    void answerRefused();

private:
    void selectPollHandler(const PollEvent &event);
    void administrate(const QString &command, const QString &id, const SentChanges<PollVO>::Change &change);
    void addUpdatePolls(const std::vector<PollPointer> &polls);
    void getPollAnswers(const QString &id);

    // The server calls these functions.
    void addPolls(const QVariantList &polls);
    void updatePolls(const QVariantList &polls);
    void removePoll(const QString &id) { model()->removePoll(id); }
    void openPoll(const QString &id, const Secret<QVariantList> &answers);
    void closePoll(const QString &id) { model()->closePoll(id); }
    void startPoll(const QString &id) { model()->startPoll(id); }
    void stopPoll(const QString &id) { model()->stopPoll(id); }
    void addActivePollAnswers(const Secret<QVariantList> &answers);
    void addAnswers(const Secret<QVariantList> &answers);

    SentChanges<PollVO> m_changes;
    QStringList m_created; // the questions of new polls that the server hasn't added yet
};

} // namespace palvant::polls
