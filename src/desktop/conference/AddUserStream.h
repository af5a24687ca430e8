#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant::conference {
class TranslationVO;
}

namespace palvant::desktop {

class UsersGrid;

// Asks who is to broadcast at one place: one of those who have none yet.
class AddUserStream final : public PopupGroupExtended {
    Q_OBJECT

public:
    explicit AddUserStream(const std::shared_ptr<conference::TranslationVO> &translationWindow);

    static void showFor(const conference::TranslationVO &translationWindow);

private:
    void findCandidates();
    void choose(const QString &userId);

    const std::shared_ptr<conference::TranslationVO> m_translationWindow; // a copy
    UsersGrid *const usersListGrid;
    bool m_isOver = false;
};

} // namespace palvant::desktop
