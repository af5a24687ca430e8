#pragma once

#include "desktop/userslist/UserChooser.h"
#include "modules/share/model/DesktopShareArea.h"

namespace palvant::desktop {

// Asks whose desktop an area is to show: one of those whose desktop no area shows yet.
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
