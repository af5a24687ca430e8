#include "modules/polls/PollsController.h"

#include "core/PlayerType.h"
#include "core/modules/ModulesNames.h"
#include "lib/events/StaticDispatcher.h"
#include "modules/permissions/AccessRules.h"
#include "modules/polls/events/PollEvent.h"

namespace palvant::polls {

static bool managesRoom() {
    return permissions::isAllowed({permissions::PermissionVO::ROOM_ADMINISTRATION});
}

PollsController::PollsController()
    : Controller(ModulesNames::POLLS, "org.zelvora.palvant.modules.polls.PollsController",
                 std::make_shared<PollsModel>()) {
    callback("addPolls", &PollsController::addPolls);
    callback("updatePolls", &PollsController::updatePolls);
    callback("removePoll", &PollsController::removePoll);
    callback("openPoll", &PollsController::openPoll);
    callback("closePoll", &PollsController::closePoll);
    callback("startPoll", &PollsController::startPoll);
    callback("stopPoll", &PollsController::stopPoll);
    callback("addActivePollAnswers", &PollsController::addActivePollAnswers);
    callback("addAnswers", &PollsController::addAnswers);
    StaticDispatcher::instance().subscribe(PollEvent::SELECT, this, &PollsController::selectPollHandler);
}

void PollsController::getData() {
    requestRecords("getPolls", {}, [this](ParamsReader &in) { addPolls(in.paramsList()); });
    if (!PlayerType::isOnline())
        requestSecretRecords("getAnswers", {}, [this](ParamsReader &in) { addAnswers(in.paramsList()); });
}

void PollsController::leaveRoom() {
    m_changes.clear();
    m_created.clear();
    Controller::leaveRoom();
}

// --- What the participant does

void PollsController::createPoll(const PollVO &poll) {
    m_created.append(poll.name->simplified());
    remoteCall("createPoll", {toArgument(poll)});
}

void PollsController::processAnswer(const AnswerVO &answer) {
    remoteCall("processPollAnswer", {secret(toArgument(answer))}, {},
               [this](const QVariant &) { emit answerRefused(); });
}

void PollsController::selectPollHandler(const PollEvent &event) {
    administrate("openPoll", event.poll->pollID, [](PollVO &poll) { poll.open = true; });
}

void PollsController::closePollFromView(const QString &id) {
    administrate("closePoll", id, [](PollVO &poll) {
        poll.open = false;
        poll.started = false;
    });
}

void PollsController::startPollFromView(const PollVO &poll) {
    administrate("startPoll", poll.pollID, [](PollVO &started) { started.started = true; });
}

void PollsController::stopPollFromView(const PollVO &poll) {
    administrate("stopPoll", poll.pollID, [](PollVO &stopped) { stopped.started = false; });
}

void PollsController::updatePollFromView(const PollVO &poll) {
    const PollPointer held = model()->getPollById(poll.pollID);
    if (!held || !managesRoom())
        return;
    PollVO sent;
    sent.update(poll);
    m_changes.apply(poll.pollID, sent);
    sendChange("updatePoll", {toArgument(sent)}, held, [this, held](bool isAccepted) {
        // If another host has closed the poll meanwhile, the change has opened it again.
        if (isAccepted && held->open && model()->activePollId->isEmpty())
            closePollFromView(held->pollID);
    });
}

void PollsController::administrate(const QString &command, const QString &id,
                                   const SentChanges<PollVO>::Change &change) {
    if (!managesRoom())
        return;
    const int number = m_changes.sent(id, change);
    sendChange(command, {id}, [this, number](bool) { m_changes.answered(number); });
}

// --- What the server says

void PollsController::addPolls(const QVariantList &values) {
    const auto polls = ParamsReader(values).readIdentified(&PollVO::pollID);
    addUpdatePolls(polls);
    for (const PollPointer &poll : polls) {
        if (!poll->open)
            continue;
        if (model()->activePollId != poll->pollID)
            model()->openPoll(poll->pollID, {});
        if (PlayerType::isWeb())
            getPollAnswers(poll->pollID);
    }
    model()->initializeComplete();
}

// When the answers come, another poll may be open already. Then they are dropped.
void PollsController::getPollAnswers(const QString &id) {
    requestSecretRecords("getPollAnswers", {id}, [this, id](ParamsReader &in) {
        if (model()->activePollId == id)
            model()->addActivePollAnswers(in.readArray<AnswerVO>());
    });
}

void PollsController::updatePolls(const QVariantList &polls) {
    addUpdatePolls(ParamsReader(polls).readIdentified(&PollVO::pollID));
    model()->initializeComplete();
}

void PollsController::addUpdatePolls(const std::vector<PollPointer> &polls) {
    model()->addUpdatePolls(polls);
    for (const PollPointer &poll : polls) {
        const bool isNew = model()->getPollById(poll->pollID) == poll;
        if (isNew && m_created.removeOne(poll->name->simplified()))
            emit pollCreated(poll);
    }
}

void PollsController::openPoll(const QString &id, const Secret<QVariantList> &answers) {
    model()->openPoll(id, ParamsReader(answers).readArray<AnswerVO>());
}

void PollsController::addActivePollAnswers(const Secret<QVariantList> &answers) {
    model()->addActivePollAnswers(ParamsReader(answers).readArray<AnswerVO>());
}

void PollsController::addAnswers(const Secret<QVariantList> &answers) {
    model()->addAnswers(ParamsReader(answers).readArray<AnswerVO>());
}

} // namespace palvant::polls
