#pragma once

#include "lib/records/ObservableList.h"
#include "modules/chat/model/WhomVO.h"
#include "platform/widgets/PopUp.h"

namespace palvant::mobile {

// A list in which the participant chooses who will read the next text: a chat, or a participant without a
// private chat so far. The list doesn't change while it is open.
class WhomUsersPopUp final : public PopUp {
    Q_OBJECT

public:
    WhomUsersPopUp();

signals:
    // Emitted before the pop-up has faded, so that a text that is sent meanwhile goes to the chosen reader.
    void chosen(const std::shared_ptr<chat::WhomVO> &whom);

private:
    void choose(const QModelIndex &row);

    ObservableList<chat::WhomVO> m_entries;
};

} // namespace palvant::mobile
