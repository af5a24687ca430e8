#include "desktop/controlpanel/LayoutControlView.h"

#include "desktop/HelpPanel.h"
#include "desktop/PopupManager.h"
#include "desktop/controlpanel/LayoutItemMenu.h"
#include "lib/records/Columns.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/SteadyList.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/RowControls.h"

namespace palvant::desktop {

using controlpanel::LayoutVO;

static constexpr QSize usualSize{300, 390};

void LayoutControlView::openLayouts() {
    PopupManager::getInstance().showView([] { return new LayoutControlView; }, true);
}

LayoutControlView::LayoutControlView()
    : PopupGroupExtended(text("controlpanel", "titleLayouts")), layouts(new SteadyList) {
    resize(usualSize);
    auto *own = new Columns<LayoutVO>(controlpanel::ControlPanelModule::getInstance().model()->layouts, this);
    own->add(windowTitle(), [](const LayoutVO &layout) { return layout.name(); });
    own->setFilter([](const LayoutVO &layout) { return !layout.isSystem; });
    layouts->setAccessibleName(windowTitle());
    layouts->setEditTriggers(QAbstractItemView::NoEditTriggers);
    layouts->setContextMenuPolicy(Qt::CustomContextMenu);
    layouts->setModel(own);
    auto *controls = new RowControls(layouts);
    auto *actions =
        new ButtonWithIcon("actions", text("controlpanel", "btnLayoutActions"), nullptr, "smallButton");
    controls->add(actions);

    auto *closeBtn = new Button("greyButton", text("controlpanel", "btnClose"));
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(new HelpPanel(text("controlpanel", "helpLayouts")));
    column->addWidget(layouts, 1);
    column->addWidget(closeBtn, 0, Qt::AlignRight);
    setContent(content);

    connect(actions, &QAbstractButton::clicked, this, [this, controls, actions] {
        if (const auto layout = layoutAt(controls->row()))
            openMenu(new LayoutItemMenu(*layout, this), actions);
    });
    connect(layouts, &QWidget::customContextMenuRequested, this, [this](const QPoint &point) {
        if (const auto layout = layoutAt(layouts->indexAt(point)))
            (new LayoutItemMenu(*layout, this))->popup(layouts->viewport()->mapToGlobal(point));
    });
    connect(layouts, &QAbstractItemView::activated, this, [this](const QModelIndex &row) {
        const QPoint place = layouts->visualRect(row).center();
        (new LayoutItemMenu(*layoutAt(row), this))->popup(layouts->viewport()->mapToGlobal(place));
    });
    connect(closeBtn, &QAbstractButton::clicked, this, &LayoutControlView::closeView);
}

std::shared_ptr<LayoutVO> LayoutControlView::layoutAt(const QModelIndex &row) const {
    return static_cast<Columns<LayoutVO> *>(layouts->model())->at(row);
}

} // namespace palvant::desktop
