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

// Writes a new poll. It is in the list when the server brings it.
class CreatePollView final : public PopupGroupExtended {
    Q_OBJECT

public:
    CreatePollView();

private:
    void addVariant();
    void create();

    polls::PollVO m_poll;
    TextAreaExtended *const pollName;
    QComboBox *const pollType;
    QCheckBox *const showResults;
    QCheckBox *const freeAnsver;
    QVBoxLayout *const variantsGroup;
};

} // namespace palvant::desktop
