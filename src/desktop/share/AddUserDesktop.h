#pragma once

#include "desktop/userslist/UserChooser.h"
#include "modules/share/model/DesktopShareArea.h"

namespace palvant::desktop {

// Asks the participant whose desktop an area has to show. Desktops that are shown already aren't offered.
class AddUserDesktop final : public UserChooser {
    Q_OBJECT

public:
    explicit AddUserDesktop(std::shared_ptr<share::DesktopShareArea> area);

    static void showFor(const std::shared_ptr<share::DesktopShareArea> &area);

private:
    QSet<QString> taken() const override;
    void choose(const QString &userId) override;
    void showAgain() override { showFor(desktopShareArea); }

    const std::shared_ptr<share::DesktopShareArea> desktopShareArea;
};

} // namespace palvant::desktop
