#pragma once

#include "desktop/userslist/UserChooser.h"
#include "modules/conference/model/TranslationVO.h"

namespace palvant::desktop {

// The dialog in which a host chooses who will broadcast in a place. Participants who have a place already
// aren't listed.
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
