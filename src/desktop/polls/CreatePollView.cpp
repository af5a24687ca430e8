#include "desktop/polls/CreatePollView.h"

#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/polls/PollsFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

#include <QCheckBox>
#include <QComboBox>
#include <QScrollArea>
#include <QScrollBar>

namespace palvant::desktop {

using polls::PollType;
using polls::VariantVO;

static constexpr QSize usualSize{505, 440};
static constexpr int greatestLines = 3;

CreatePollView::CreatePollView()
    : PopupGroupExtended(text("poll", "titleNewPoll")), pollName(new TextAreaExtended(greatestLines)),
      pollType(new QComboBox), showResults(new QCheckBox(text("poll", "labelShowResults"))),
      freeAnsver(new QCheckBox(text("poll", "labelFreeAnswer"))), variantsGroup(new QVBoxLayout) {
    resize(usualSize);
    pollType->setAccessibleName(text("poll", "labelType"));
    pollType->addItem(text("poll", "typeSingle"), PollType::SINGLE);
    pollType->addItem(text("poll", "typeMultiple"), PollType::MULTIPLE);

    auto *rows = new QWidget;
    variantsGroup->setContentsMargins(0, 0, dp(theme::gap), 0);
    variantsGroup->setSpacing(dp(theme::gapSmall));
    variantsGroup->addStretch();
    rows->setLayout(variantsGroup);
    QScrollArea *scroller = scrollArea(rows);
    // When a row is added, scrolls to the end, where the new row is.
    connect(scroller->verticalScrollBar(), &QAbstractSlider::rangeChanged, scroller,
            [bar = scroller->verticalScrollBar(), before = 0](int, int end) mutable {
                if (end > std::exchange(before, end))
                    bar->setValue(end);
            });

    auto *addButton = new Button("greyButton", text("poll", "btnAddVariant"));
    auto *createBtn = new Button("greenButton", text("poll", "btnCreate"));
    auto *buttons = new QHBoxLayout;
    buttons->addWidget(addButton);
    buttons->addStretch();
    buttons->addWidget(createBtn);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(new FormItem(text("poll", "labelQuestion"), pollName));
    column->addWidget(pollType);
    column->addWidget(showResults);
    column->addWidget(freeAnsver);
    column->addWidget(scroller, 1);
    column->addLayout(buttons);
    setContent(content);
    connect(addButton, &QAbstractButton::clicked, this, &CreatePollView::addVariant);
    connect(createBtn, &QAbstractButton::clicked, this, &CreatePollView::createPoll);
    connect(this, &PopUp::opened, pollName, [this] { pollName->setFocus(); });
}

void CreatePollView::addVariant() {
    const auto variant = std::make_shared<VariantVO>();
    m_poll.variants.append(variant);
    auto *row = new QWidget;
    auto *variantText = new RoundedTextInput(text("poll", "labelVariant"));
    auto *deleteBtn = new ButtonWithIcon("close", text("poll", "btnDeleteVariant"));
    auto *line = new QHBoxLayout(row);
    line->setContentsMargins(0, 0, 0, 0);
    line->setSpacing(dp(theme::gapSmall));
    line->addWidget(variantText, 1);
    line->addWidget(deleteBtn);
    variantsGroup->insertWidget(variantsGroup->count() - 1, row);
    connect(variantText, &QLineEdit::textChanged, row,
            [variant](const QString &typed) { variant->text = typed; });
    connect(variantText, &QLineEdit::returnPressed, this, [this] {
        addVariant();
        m_addedByEnter.push_back(m_poll.variants.last());
    });
    connect(deleteBtn, &QAbstractButton::clicked, row, [this, row, variant] {
        m_poll.variants.remove(variant);
        row->hide();
        row->deleteLater();
    });
    variantText->setFocus();
}

void CreatePollView::createPoll() {
    // Enter after an answer adds a row for the next one. After the last answer this row stays empty.
    for (const auto &variant : m_addedByEnter) {
        if (variant->text->isEmpty())
            m_poll.variants.remove(variant);
    }
    m_poll.name = pollName->toPlainText();
    m_poll.type = pollType->currentData().toString();
    m_poll.showResults = showResults->isChecked();
    m_poll.freeAnswer = freeAnsver->isChecked();
    PVAPI::pollCreatePoll(m_poll);
    PopupGroupExtended::closeView();
}

// What the host has written isn't kept, so one press of Escape must not be enough to lose it.
void CreatePollView::closeView() {
    const auto isWritten = [](const auto &variant) { return !variant->text->isEmpty(); };
    if (pollName->toPlainText().isEmpty() && std::ranges::none_of(m_poll.variants, isWritten))
        return PopupGroupExtended::closeView();
    AlertEX::show({.message = text("poll", "discardMessage"),
                   .title = text("poll", "titleNewPoll"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("poll", "btnDiscard"),
                   .cancelLabel = text("poll", "btnGoOn"),
                   .nextStep = AlertEX::CANCEL,
                   .okHandler = [self = QPointer(this)] {
                       if (self)
                           self->PopupGroupExtended::closeView();
                   }});
}

} // namespace palvant::desktop
