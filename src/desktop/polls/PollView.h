#pragma once

#include "desktop/polls/PollVariantItemRenderer.h"
#include "platform/widgets/CommitPass.h"

class QCheckBox;
class QScrollArea;
class QVBoxLayout;

namespace palvant {
class Button;
} // namespace palvant

namespace palvant::desktop {

// The form of the open poll. Participants answer here, and see the results if the host shows them.
class PollView final : public QWidget {
    Q_OBJECT

public:
    PollView();

    const polls::PollPointer &poll() const { return m_poll; }
    void setPoll(const polls::PollPointer &poll);

private:
    void setTexts();
    void build();
    void showState();
    void clearFreeAnswer();
    void markOwnAnswer();
    // The answers that are chosen in the rows.
    std::vector<std::shared_ptr<polls::AnswerValueVO>> getAnswers() const;
    void sendAnswer();
    void setProcessAnswer(bool processAnswer);
    void toggleResults();

    polls::PollPointer m_poll;
    bool m_processAnswer = false; // an answer has been sent, and the server has not confirmed it yet
    std::unique_ptr<PollChoice> m_choice = std::make_unique<PollChoice>();
    QList<PollVariantItemRenderer *> m_rows;

    QScrollArea *const m_page; // a question may be longer than the window
    Label *const m_question;
    QVBoxLayout *const m_answersList;
    Button *const sendAnswerButton;
    Button *const start;
    Button *const stop;
    QCheckBox *const showResultsCheckbox;
    Button *const freeAnswers;

    CommitPass m_commit{this, [this] { showState(); }};
    CommitPass m_marks{this, [this] { markOwnAnswer(); }};
};

} // namespace palvant::desktop
