#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/polls/model/AnswersModel.h"

namespace palvant::desktop {

// What participants have answered to the open poll in their own words.
class PollsFreeAnswersList final : public PopupGroupExtended {
    Q_OBJECT

public:
    PollsFreeAnswersList();

private:
    ObservableList<polls::FreeAnswer> m_answers;
};

} // namespace palvant::desktop
