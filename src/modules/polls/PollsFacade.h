#pragma once

#include "lib/records/ObservableList.h"

namespace palvant {

namespace polls {
class AnswerVO;
class PollVO;
} // namespace polls

namespace PVAPI {

// These only send to the server; the views change when the server answers.
void pollCreatePoll(const polls::PollVO &poll);
void processAnswer(const polls::AnswerVO &answer);
// These do nothing if the participant doesn't manage the room.
void updatePollFromView(const polls::PollVO &poll);
void startPollFromView(const polls::PollVO &poll);
void stopPollFromView(const polls::PollVO &poll);
void closePollFromView(const QString &id);

} // namespace PVAPI

namespace ModelsFacade {

ObservableList<polls::PollVO> &getPollsList();

} // namespace ModelsFacade

} // namespace palvant
