#include "desktop/share/ShareWindowMenu.h"

#include "modules/share/ShareFacade.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/model/ShareWindowVO.h"

#include <QMenu>

namespace palvant::desktop {

void openShareWindowMenu(QWidget *parent, const QStringList &resourceIds, const QPoint &point) {
    auto *menu = new QMenu(parent);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    for (const share::WindowPointer &window : ModelsFacade::getShareWindowsList()) {
        const share::AreaPointer selected = window->selectedArea();
        if (!selected)
            continue;
        menu->addAction(QString(selected->label).replace('&', "&&"), menu, [resourceIds, id = window->id()] {
            share::DocumentShareArea area;
            area.shareWindowId = id;
            PVAPI::shareResourceSelected(resourceIds, area);
        });
    }
    if (menu->isEmpty())
        delete menu;
    else
        menu->popup(point);
}

} // namespace palvant::desktop
