#pragma once

#include "desktop/PopupGroupExtended.h"
#include "modules/polls/model/PollVO.h"

class QCheckBox;
class QComboBox;
class QVBoxLayout;

namespace palvant {
class TextAreaExtended;
}

namespace palvant::desktop {

// The dialog in which the host writes a new poll. The poll appears in the list when the server sends it.
class CreatePollView final : public PopupGroupExtended {
    Q_OBJECT

public:
    CreatePollView();

    void closeView() override;

private:
    void addVariant();
    void createPoll();

    polls::PollVO m_poll;
    std::vector<std::shared_ptr<polls::VariantVO>> m_addedByEnter;
    TextAreaExtended *const pollName;
    QComboBox *const pollType;
    QCheckBox *const showResults;
    QCheckBox *const freeAnsver;
    QVBoxLayout *const variantsGroup;
};

} // namespace palvant::desktop
