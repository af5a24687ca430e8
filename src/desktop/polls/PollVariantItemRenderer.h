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

// What is chosen in the rows of a poll.
struct PollChoice {
    // In place of a variant's id, which any text may be: the participant's own words.
    static inline const QVariant FREE;

    QButtonGroup radioGroup;     // of one answer
    CheckboxGroup checkboxGroup; // of several, in the order in which they were ticked
};

// A variant of the open poll: it can be chosen, and shows its share of the answers. Without a variant, the
// row is for an answer in the participant's own words.
class PollVariantItemRenderer final : public QWidget {
    Q_OBJECT

public:
    PollVariantItemRenderer(const polls::PollVO &poll, const polls::VariantPointer &variant,
                            PollChoice &choice);

    const QVariant &value() const { return m_value; }
    bool isChosen() const { return m_control->isChecked(); }
    void setChosen(bool isChosen) { m_control->setChecked(isChosen); }

    QLineEdit *const freeText; // none for a variant
    void setAnswering(bool isEnabled);
    // For the keyboard, the row comes after this control. Tells its own last one.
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
    Label *const m_text; // of a variant
    PercentBar *const m_percent;
};

} // namespace palvant::desktop
