#include "desktop/polls/PollView.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "core/events/SystemEvent.h"
#include "desktop/PopupManager.h"
#include "desktop/polls/PollsFreeAnswersList.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/polls/PollsFacade.h"
#include "modules/polls/PollsModule.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/HeardControls.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QCheckBox>
#include <QScrollArea>
#include <QScrollBar>

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;
using polls::AnswerValueVO;
using polls::AnswerVO;
using polls::PollsModule;
using polls::PollType;

static const AnswerVO &ownAnswer() {
    return PollsModule::getInstance().model()->activePollAnswers.currentOwnAnswer;
}

PollView::PollView()
    : m_page(scrollArea(new QWidget)), m_question(new Label("strong")), m_answersList(new QVBoxLayout),
      sendAnswerButton(new Button("greenButton")), start(new Button("greyButton")),
      stop(new Button("greyButton")), showResultsCheckbox(new QCheckBox),
      freeAnswers(new Button("borderlessButton")) {
    m_question->setWordWrap(true);
    m_question->setProperty(screenreader::isNews, true);
    auto *rows = new QVBoxLayout(m_page->widget());
    rows->setContentsMargins(0, 0, dp(theme::gap), 0);
    rows->setSpacing(dp(theme::gap));
    rows->addWidget(m_question);
    rows->addLayout(m_answersList);
    rows->addStretch();
    m_answersList->setSpacing(dp(theme::gap));
    auto *answer = new QHBoxLayout;
    answer->addWidget(sendAnswerButton);
    answer->addWidget(freeAnswers);
    answer->addStretch();
    auto *host = new QHBoxLayout;
    host->setSpacing(dp(theme::gap));
    host->addWidget(start);
    host->addWidget(stop);
    host->addWidget(showResultsCheckbox);
    host->addStretch();
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(m_page, 1);
    column->addLayout(answer);
    column->addLayout(host);
    sendAnswerButton->setHidden(PlayerType::isReplay());
    for (QWidget *control : std::initializer_list<QWidget *>{start, stop, showResultsCheckbox})
        allow(control, {PermissionVO::ROOM_ADMINISTRATION});

    connect(sendAnswerButton, &QAbstractButton::clicked, this, &PollView::sendAnswer);
    connect(start, &QAbstractButton::clicked, this, [this] { PVAPI::startPollFromView(*m_poll); });
    connect(stop, &QAbstractButton::clicked, this, [this] { PVAPI::stopPollFromView(*m_poll); });
    connect(showResultsCheckbox, &QAbstractButton::clicked, this, &PollView::toggleResults);
    connect(freeAnswers, &QAbstractButton::clicked, this,
            [] { PopupManager::getInstance().showView([] { return new PollsFreeAnswersList; }, true); });

    polls::PollsModel *model = PollsModule::getInstance().model();
    connect(&model->activePollAnswers.currentOwnAnswer, &Record::fieldChanged, this, [this] {
        setProcessAnswer(false);
        m_marks.mark();
    });
    connect(PollsModule::getInstance().controller(), &polls::PollsController::answerRefused, this,
            [this] { setProcessAnswer(false); });
    StaticDispatcher::instance().subscribe(SystemEvent::CLEAR_ALL_MODULES, this, &PollView::clearFreeAnswer);
    connect(&Resource::i(), &Resource::textsChanged, this, &PollView::setTexts);
    permissions::follow(this, {PermissionVO::ROOM_ADMINISTRATION}, [this](bool) { m_commit.mark(); });
    setTexts();
}

void PollView::setTexts() {
    start->setText(text("poll", "btnStart"));
    stop->setText(text("poll", "btnStop"));
    showResultsCheckbox->setText(text("poll", "labelShowResults"));
    freeAnswers->setText(text("poll", "btnFreeAnswers"));
    m_commit.mark();
}

void PollView::setPoll(const polls::PollPointer &poll) {
    if (m_poll == poll)
        return;
    if (m_poll) {
        m_poll->disconnect(this);
        m_poll->variants.disconnect(this);
    }
    m_poll = poll;
    m_question->hide(); // the next question appears anew, so it is heard
    if (poll) {
        connect(poll.get(), &Record::fieldChanged, this, [this] {
            setProcessAnswer(false);
            if (!m_poll->started)
                m_marks.mark();
        });
        connect(&poll->variants, &ObservableListBase::listChanged, this, &PollView::build);
    }
    build();
    m_page->verticalScrollBar()->setValue(0);
}

void PollView::build() {
    qDeleteAll(m_rows);
    m_rows.clear();
    m_choice = std::make_unique<PollChoice>();
    if (m_poll) {
        for (const auto &variant : m_poll->variants)
            m_rows << new PollVariantItemRenderer(*m_poll, variant, *m_choice);
        m_rows << new PollVariantItemRenderer(*m_poll, nullptr, *m_choice);
        allow(m_rows.last(), {m_poll->freeAnswer});
    }
    while (QLayoutItem *item = m_answersList->takeAt(0))
        delete item;
    // The rows come directly before this button in the order of the Tab key.
    QWidget *last = sendAnswerButton;
    do {
        last = last->previousInFocusChain();
    } while (last->focusPolicy() == Qt::NoFocus);
    for (PollVariantItemRenderer *row : m_rows) {
        m_answersList->addWidget(row);
        last = row->follow(last);
    }
    setProcessAnswer(false);
    m_marks.mark();
}

void PollView::setProcessAnswer(bool processAnswer) {
    m_processAnswer = processAnswer;
    m_commit.mark();
}

void PollView::showState() {
    const bool isAnswering = m_poll && m_poll->started && !m_processAnswer && !PlayerType::isReplay();
    const bool seesResults =
        m_poll && (m_poll->showResults || permissions::isAllowed({PermissionVO::ROOM_ADMINISTRATION}));
    m_question->setText(m_poll ? m_poll->name() : QString());
    m_question->setAccessibleName(text("desktop", Const::POLL_VIEW) + ": " + m_question->text());
    m_question->setVisible(m_poll != nullptr);
    for (PollVariantItemRenderer *row : m_rows)
        row->setAnswering(isAnswering);
    const bool hasAnswered = m_poll && ownAnswer().pollId == m_poll->pollID && !ownAnswer().values->empty();
    sendAnswerButton->setText(text("poll", hasAnswered ? "btnChangeAnswer" : "btnAnswer"));
    sendAnswerButton->setEnabled(isAnswering);
    freeAnswers->setVisible(seesResults && m_poll->freeAnswer);
    const bool isWaiting = m_poll && !m_poll->started;
    start->setEnabled(isWaiting);
    // Only one button is green: the next step.
    start->setStyleName(isWaiting ? "greenButton" : "greyButton");
    sendAnswerButton->setStyleName(isWaiting || hasAnswered ? "greyButton" : "greenButton");
    stop->setEnabled(m_poll && m_poll->started);
    showResultsCheckbox->setEnabled(m_poll != nullptr);
    showResultsCheckbox->setChecked(m_poll && m_poll->showResults);
}

void PollView::clearFreeAnswer() {
    if (!m_rows.isEmpty())
        m_rows.last()->freeText->clear();
}

// --- Answering

std::vector<std::shared_ptr<AnswerValueVO>> PollView::getAnswers() const {
    QVariantList chosen;
    if (m_poll->type == PollType::MULTIPLE) {
        chosen = m_choice->checkboxGroup.selectedValue();
    } else if (const auto row = std::ranges::find_if(m_rows, &PollVariantItemRenderer::isChosen);
               row != m_rows.end()) {
        const bool isEmpty = (*row)->freeText && (*row)->freeText->text().isEmpty();
        if (!isEmpty)
            chosen << (*row)->value();
    }
    std::vector<std::shared_ptr<AnswerValueVO>> values;
    for (const QVariant &value : chosen) {
        auto answer = std::make_shared<AnswerValueVO>();
        answer->free = !value.isValid();
        answer->value = answer->free ? m_rows.last()->freeText->text() : value.toString();
        values.push_back(answer);
    }
    return values;
}

void PollView::sendAnswer() {
    if (m_processAnswer) // the second click of a double click
        return;
    AnswerVO answer;
    answer.values = getAnswers();
    if (answer.values->empty()) {
        AlertEX::show(
            {.message = text("poll", "labelPollsNoAnswer"), .title = text("poll", "labelPollsError")});
        return;
    }
    answer.userId = ModelsFacade::getOwnUserId();
    answer.userName = PVAPI::getUserNameById(answer.userId);
    answer.pollId = m_poll->pollID;
    answer.date = QString::number(QDateTime::currentMSecsSinceEpoch());
    setProcessAnswer(true);
    PVAPI::processAnswer(answer);
}

// Chooses the rows that the participant has answered with, as the server knows it. When the poll has stopped,
// nothing else stays chosen: it would look like an answer that counts.
void PollView::markOwnAnswer() {
    const AnswerVO &own = ownAnswer();
    if (!m_poll || (own.pollId != m_poll->pollID && m_poll->started))
        return;
    QVariantList chosen;
    for (const auto &value : own.values()) {
        chosen << (value->free ? PollChoice::FREE : QVariant(value->value));
        if (value->free)
            m_rows.last()->freeText->setText(value->value);
    }
    if (m_poll->type != PollType::MULTIPLE)
        chosen = chosen.mid(chosen.size() - 1);
    m_choice->radioGroup.setExclusive(false); // otherwise one row would stay chosen
    for (PollVariantItemRenderer *row : m_rows)
        row->setChosen(chosen.contains(row->value()));
    m_choice->radioGroup.setExclusive(true);
    m_choice->checkboxGroup.setSelectedValue(chosen);
}

// --- The host

// The whole poll is sent, so it is changed here first.
void PollView::toggleResults() {
    m_poll->showResults.change(!m_poll->showResults);
    PVAPI::updatePollFromView(*m_poll);
}

} // namespace palvant::desktop
