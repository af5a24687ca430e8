#include "desktop/MainView.h"

#include "desktop/WidgetsManager.h"
#include "desktop/controlpanel/ControlPanelView.h"
#include "desktop/resources/ResourceBlockView.h"
#include "lib/store/Cookies.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

#include <QVBoxLayout>

namespace palvant::desktop {

MainView::MainView(QWidget *parent) : QWidget(parent), podArea(new ResizableWindowsContainer) {
    new WidgetsManager(podArea);
    auto *resources = new ResourceBlockView;
    auto *row = new QHBoxLayout;
    row->setSpacing(0);
    row->addWidget(podArea, 1);
    row->addWidget(resources);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(new ControlPanelView);
    column->addLayout(row, 1);
    const auto showResources = [resources] { resources->setVisible(ResourceBlockView::isOpened()); };
    connect(&Cookies::i(), &BaseProxyObject::propertyChanged, resources, showResources);
    showResources();
}

} // namespace palvant::desktop
