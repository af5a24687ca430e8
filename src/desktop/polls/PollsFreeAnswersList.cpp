#include "desktop/polls/PollsFreeAnswersList.h"

#include "lib/records/Columns.h"
#include "lib/texts/Resource.h"
#include "modules/polls/PollsModule.h"
#include "platform/widgets/desktop/DataGrid.h"

namespace palvant::desktop {

using polls::AnswersModel;
using polls::FreeAnswer;

static constexpr QSize smallest{400, 300};

PollsFreeAnswersList::PollsFreeAnswersList() : PopupGroupExtended(text("poll", "titleFreeAnswers")) {
    setMinimumSize(smallest);
    resize(smallest);
    auto *pollList = new DataGrid(text("poll", "titleFreeAnswers"));
    auto *columns = new Columns<FreeAnswer>(m_answers, this);
    columns->add(text("poll", "columnAnswer"), [](const FreeAnswer &answer) { return answer.text; });
    columns->add(text("poll", "columnUser"), [](const FreeAnswer &answer) { return answer.userName; });
    pollList->setModel(columns);
    setContent(pollList);
    setResizable();

    const AnswersModel &answers = polls::PollsModule::getInstance().model()->activePollAnswers;
    const auto fill = [this, pollList, &answers] {
        m_answers.assign(answers.getFreeAnswers());
        pollList->resizeColumnToContents(1);
    };
    connect(&answers, &AnswersModel::answersChanged, this, fill);
    fill();
}

} // namespace palvant::desktop
