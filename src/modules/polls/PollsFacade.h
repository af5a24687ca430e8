#pragma once

#include "lib/records/ObservableList.h"

namespace palvant {

namespace polls {
class AnswerVO;
class PollVO;
} // namespace polls

namespace PVAPI {

// What is sent shows when the server brings it.
void pollCreatePoll(const polls::PollVO &poll);
void processAnswer(const polls::AnswerVO &answer);
// From participants who don't administrate the room, nothing of these is sent.
void updatePollFromView(const polls::PollVO &poll);
void startPollFromView(const polls::PollVO &poll);
void stopPollFromView(const polls::PollVO &poll);
void closePollFromView(const QString &id);

} // namespace PVAPI

namespace ModelsFacade {

ObservableList<polls::PollVO> &getPollsList();

} // namespace ModelsFacade

} // namespace palvant
