#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/polls/model/AnswersModel.h"

namespace palvant::desktop {

// A list of the answers to the open poll that participants have written in their own words.
class PollsFreeAnswersList final : public PopupGroupExtended {
    Q_OBJECT

public:
    PollsFreeAnswersList();

private:
    ObservableList<polls::FreeAnswer> m_answers;
};

} // namespace palvant::desktop
