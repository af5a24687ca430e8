#pragma once

#include "desktop/userslist/UserChooser.h"
#include "modules/conference/model/TranslationVO.h"

namespace palvant::desktop {

// Asks who is to broadcast at one place: one of those who have none yet.
class AddUserStream final : public UserChooser {
    Q_OBJECT

public:
    explicit AddUserStream(const std::shared_ptr<conference::TranslationVO> &translationWindow);

    static void showFor(const conference::TranslationVO &translationWindow);

private:
    QSet<QString> taken() const override;
    void choose(const QString &userId) override;
    void showAgain() override { showFor(*m_translationWindow); }

    const std::shared_ptr<conference::TranslationVO> m_translationWindow; // a copy
};

} // namespace palvant::desktop
