#pragma once

#include "modules/polls/PollsModel.h"
#include "platform/widgets/desktop/CheckboxGroup.h"

#include <QButtonGroup>
#include <QLineEdit>

namespace palvant {
class Label;
class PercentBar;
} // namespace palvant

namespace palvant::desktop {

// Connects the rows of a poll, so that it is known which ones are chosen.
struct PollChoice {
    // The value of the row for the participant's own words. It is an invalid QVariant, since any text can be
    // the id of a variant.
    static inline const QVariant FREE;

    QButtonGroup radioGroup;     // if one answer is allowed
    CheckboxGroup checkboxGroup; // if several are allowed; in the order in which they were ticked
};

// A row of the open poll: a variant that can be chosen, with its share of the answers. If there is no
// variant, the row is for an answer in the participant's own words.
class PollVariantItemRenderer final : public QWidget {
    Q_OBJECT

public:
    PollVariantItemRenderer(const polls::PollVO &poll, const polls::VariantPointer &variant,
                            PollChoice &choice);

    const QVariant &value() const { return m_value; }
    bool isChosen() const { return m_control->isChecked(); }
    void setChosen(bool isChosen) { m_control->setChecked(isChosen); }

    QLineEdit *const freeText; // null in the row of a variant
    void setAnswering(bool isEnabled);
    // Puts this row after the control `previous` in the order of the Tab key. Returns the last control of the
    // row.
    QWidget *follow(QWidget *previous);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void setTexts();
    void choose();
    void count();

    const polls::VariantPointer m_variant;
    const QVariant m_value;
    QAbstractButton *const m_control;
    Label *const m_text; // null in the row for own words
    PercentBar *const m_percent;
};

} // namespace palvant::desktop
