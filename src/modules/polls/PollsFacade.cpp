#include "modules/polls/PollsFacade.h"

#include "modules/polls/PollsModule.h"

namespace palvant {

using polls::PollsModule;

static polls::PollsController &controller() {
    return *PollsModule::getInstance().controller();
}

void PVAPI::pollCreatePoll(const polls::PollVO &poll) {
    controller().createPoll(poll);
}

void PVAPI::processAnswer(const polls::AnswerVO &answer) {
    controller().processAnswer(answer);
}

void PVAPI::updatePollFromView(const polls::PollVO &poll) {
    controller().updatePollFromView(poll);
}

void PVAPI::startPollFromView(const polls::PollVO &poll) {
    controller().startPollFromView(poll);
}

void PVAPI::stopPollFromView(const polls::PollVO &poll) {
    controller().stopPollFromView(poll);
}

void PVAPI::closePollFromView(const QString &id) {
    controller().closePollFromView(id);
}

ObservableList<polls::PollVO> &ModelsFacade::getPollsList() {
    return PollsModule::getInstance().model()->pollsList;
}

} // namespace palvant
