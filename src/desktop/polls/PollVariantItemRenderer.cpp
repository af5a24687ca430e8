#include "desktop/polls/PollVariantItemRenderer.h"

#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/polls/PollsModule.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ProgressBar.h"

#include <QRadioButton>

namespace palvant::desktop {

using permissions::PermissionVO;
using polls::AnswersModel;
using polls::PollType;
using polls::PollVO;

static QAbstractButton *makeControl(const PollVO &poll, const QVariant &value, PollChoice &choice) {
    if (poll.type == PollType::MULTIPLE)
        return new CheckboxExtended({}, &choice.checkboxGroup, value);
    auto *radio = new QRadioButton;
    choice.radioGroup.addButton(radio);
    return radio;
}

static AnswersModel &answers() {
    return polls::PollsModule::getInstance().model()->activePollAnswers;
}

PollVariantItemRenderer::PollVariantItemRenderer(const PollVO &poll, const polls::VariantPointer &variant,
                                                 PollChoice &choice)
    : freeText(variant ? nullptr : new RoundedTextInput), m_variant(variant),
      m_value(variant ? QVariant(variant->value()) : PollChoice::FREE),
      m_control(makeControl(poll, m_value, choice)), m_text(variant ? new Label : nullptr),
      m_percent(new PercentBar) {
    auto *grid = new QGridLayout(this);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setHorizontalSpacing(dp(theme::gap));
    grid->setVerticalSpacing(0);
    grid->setColumnStretch(1, 1);
    grid->addWidget(m_control, 0, 0);
    if (freeText) {
        grid->addWidget(freeText, 0, 1);
    } else {
        grid->addWidget(m_text, 0, 1);
        m_text->setWordWrap(true);
    }
    grid->addWidget(m_percent, 1, 1);
    permissions::allow(m_percent, permissions::anyOf({PermissionVO::ROOM_ADMINISTRATION, poll.showResults}));

    connect(&answers(), &AnswersModel::answersChanged, this, &PollVariantItemRenderer::count);
    count();
    if (freeText) {
        freeText->installEventFilter(this);
        connect(freeText, &QLineEdit::textEdited, this, &PollVariantItemRenderer::choose);
    } else {
        connect(variant.get(), &Record::fieldChanged, this, &PollVariantItemRenderer::setTexts);
    }
    connect(&Resource::i(), &Resource::textsChanged, this, &PollVariantItemRenderer::setTexts);
    setTexts();
}

void PollVariantItemRenderer::setTexts() {
    const QString label = m_variant ? m_variant->text() : text("poll", "labelOwnAnswer");
    m_control->setAccessibleName(label);
    if (freeText) {
        freeText->setPlaceholderText(label);
        freeText->setAccessibleName(text("poll", "labelOwnText"));
    } else {
        m_text->setText(label);
    }
}

void PollVariantItemRenderer::count() {
    m_percent->setAnswers(m_variant ? answers().getAnswerNumberById(m_variant->value)
                                    : answers().getAnswerNumberById(),
                          answers().totalAnswersNumber);
}

void PollVariantItemRenderer::setAnswering(bool isEnabled) {
    m_control->setEnabled(isEnabled);
    if (freeText)
        freeText->setEnabled(isEnabled);
}

QWidget *PollVariantItemRenderer::follow(QWidget *previous) {
    setTabOrder(previous, m_control);
    if (!freeText)
        return m_control;
    setTabOrder(m_control, freeText);
    return freeText;
}

// A click into the text field chooses this row. The Tab key only moves through the field, and doesn't choose
// the row.
bool PollVariantItemRenderer::eventFilter(QObject *, QEvent *event) {
    const auto isWalk = [&] {
        const Qt::FocusReason reason = static_cast<QFocusEvent *>(event)->reason();
        return reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason;
    };
    if (event->type() == QEvent::FocusIn && !isWalk())
        choose();
    return false;
}

void PollVariantItemRenderer::choose() {
    if (m_control->isEnabled())
        m_control->setChecked(true);
}

void PollVariantItemRenderer::mouseReleaseEvent(QMouseEvent *event) {
    if (event->button() == Qt::LeftButton && m_control->isEnabled())
        m_control->click();
}

} // namespace palvant::desktop
