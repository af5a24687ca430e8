#pragma once

#include "room/Module.h"

namespace palvant::room {

struct Variant {
    QString value;
    QString text;
    auto fields() { return std::tie(value, text); }
};

struct Poll {
    static inline const QString SINGLE = "org.zelvora.palvant.modules.polls.model.SinglePoll";
    static inline const QString MULTIPLE = "org.zelvora.palvant.modules.polls.model.MultiplyPoll";

    QString type = SINGLE;
    QString id;
    QString name;
    bool open = false;
    bool freeAnswer = false;
    std::vector<Variant> variants;
    bool showResults = false;
    bool started = false;
    auto fields() { return std::tie(type, id, name, open, freeAnswer, variants, showResults, started); }
};

struct PollAnswer {
    struct Value {
        QString value;
        bool free = false;
        auto fields() { return std::tie(value, free); }
    };
    QString id, pollId, userId, userName;
    std::vector<Value> values;
    QString date;
    auto fields() { return std::tie(id, pollId, userId, userName, values, date); }
};

class Polls : public Module {
public:
    explicit Polls(Room &room);

    // Both functions also tell everybody.
    void add(const Poll &poll);
    void answer(PollAnswer answer);

private:
    std::vector<Poll> getPolls(Client &client);
    std::vector<PollAnswer> getPollAnswers(Client &client, const QString &id);
    std::vector<PollAnswer> getAnswers(Client &client);
    void createPoll(Client &client, const Poll &poll);
    void updatePoll(Client &client, const Poll &poll);
    void openPoll(Client &client, const QString &id);
    void closePoll(Client &client, const QString &id);
    void startPoll(Client &client, const QString &id);
    void stopPoll(Client &client, const QString &id);
    void processPollAnswer(Client &client, const PollAnswer &answer);
    Poll &poll(const QString &id);

    std::vector<Poll> m_polls;
    std::vector<PollAnswer> m_answers;
    int m_lastId = 0;
};

} // namespace palvant::room
