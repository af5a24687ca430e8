#include "desktop/share/ShareWindowMenu.h"

#include "modules/share/ShareFacade.h"
#include "modules/share/model/ShareWindowVO.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/PlainTip.h"

namespace palvant::desktop {

void openShareWindowMenu(QWidget *parent, const QPoint &point,
                         const std::function<void(const QString &windowId)> &chosen) {
    auto *menu = new QMenu(parent);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->setToolTipsVisible(true);
    for (const share::WindowPointer &window : ModelsFacade::getShareWindowsList()) {
        const share::AreaPointer selected = window->selectedArea();
        if (!selected)
            continue;
        menu->addAction(plainLabel(selected->label), menu, [chosen, id = window->id()] { chosen(id); })
            ->setToolTip(plainTip(selected->label));
    }
    if (menu->isEmpty())
        delete menu;
    else
        menu->popup(point);
}

} // namespace palvant::desktop
