#pragma once

#include "lib/records/ObservableList.h"
#include "modules/chat/model/WhomVO.h"
#include "platform/widgets/PopUp.h"

namespace palvant::mobile {

// Who is to read the next text: one of the chats, or a participant without a private one. It shows those who
// were there when it opened.
class WhomUsersPopUp final : public PopUp {
    Q_OBJECT

public:
    WhomUsersPopUp();

signals:
    // At once: what is sent while the pop-up fades goes to the one who was chosen.
    void chosen(const std::shared_ptr<chat::WhomVO> &whom);

private:
    void choose(const QModelIndex &row);

    ObservableList<chat::WhomVO> m_entries;
};

} // namespace palvant::mobile
