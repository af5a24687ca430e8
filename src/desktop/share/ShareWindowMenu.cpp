#include "desktop/share/ShareWindowMenu.h"

#include "core/Const.h"
#include "lib/texts/Resource.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/ShareWindowVO.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/PlainTip.h"

namespace palvant::desktop {

QString titleOf(const share::ShareWindowVO &window) {
    const share::AreaPointer selected = window.selectedArea();
    return selected ? selected->label() : text("desktop", Const::SHARE_WINDOW);
}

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
    if (!menu->isEmpty())
        return menu->popup(point);
    delete menu;
    // Empty windows have no names by which the participant could choose one.
    if (const auto &windows = ModelsFacade::getShareWindowsList(); !windows.isEmpty())
        chosen(windows.first()->id);
}

} // namespace palvant::desktop
