#include "desktop/controlpanel/LayoutItemMenu.h"

#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/LayoutVO.h"

namespace palvant::desktop {

using Layout = std::shared_ptr<controlpanel::LayoutVO>;

static constexpr TextsOf label{"controlpanel"};

static QString about(const QString &key, const controlpanel::LayoutVO &layout) {
    return label(key) + QStringLiteral(" «%1»").arg(layout.name->toHtmlEscaped());
}

static void askToDelete(const Layout &layout) {
    AlertEX::show({.message = about("labelDeleteLayoutText", *layout) + '?',
                   .title = label("labelDeleteLayoutHeader"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = label("btnDelete"),
                   .cancelLabel = label("btnCancel"),
                   .okHandler = [layout] { PVAPI::deleteLayout(*layout); }});
}

static void askForName(const Layout &layout) {
    AlertEX::show({.message = about("labelRenameLayoutText", *layout),
                   .title = label("labelRenameLayoutHeader"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = label("btnRename"),
                   .cancelLabel = label("btnCancel"),
                   .request = layout->name,
                   .isTextNeeded = true,
                   .okHandler = [layout](const QString &name) {
                       layout->name = name;
                       PVAPI::updateLayout(layout);
                   }});
}

LayoutItemMenu::LayoutItemMenu(const controlpanel::LayoutVO &original, QWidget *parent) : QMenu(parent) {
    setAttribute(Qt::WA_DeleteOnClose);
    const Layout layout = original.clone();
    addAction(label("btnDelete") + "...", this, [layout] { askToDelete(layout); });
    addAction(label("btnRename") + "...", this, [layout] { askForName(layout); });
    const auto [place, count] = ModelsFacade::getLayoutPosition(layout->id);
    addAction(label("btnMoveUp"), this, [layout] { PVAPI::moveLayoutUp(*layout); })->setVisible(place > 0);
    addAction(label("btnMoveDown"), this, [layout] {
        PVAPI::moveLayoutDown(*layout);
    })->setVisible(place >= 0 && place < count - 1);
}

} // namespace palvant::desktop
