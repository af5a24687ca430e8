#include "desktop/MainView.h"

#include "desktop/WidgetsManager.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

#include <QVBoxLayout>

namespace palvant::desktop {

MainView::MainView(QWidget *parent) : QWidget(parent), podArea(new ResizableWindowsContainer) {
    new WidgetsManager(podArea);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(podArea, 1);
}

} // namespace palvant::desktop
