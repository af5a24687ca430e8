#include "desktop/ResizableWindowExtended.h"

#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/permissions/AccessRules.h"
#include "platform/widgets/Scale.h"

namespace palvant::desktop {

static constexpr int smallestWidth = 400;

ResizableWindowExtended::ResizableWindowExtended(const controlpanel::ViewSettingsPointer &settings)
    : viewSettigns(settings) {
    setMinimumWidth(dp(smallestWidth));
    autoHideButtons = true;
    closeHides = true;
    permissions::follow(this, {permissions::PermissionVO::LAYOUT_MANAGEMENT}, [this](bool isAllowed) {
        hasButtons = isAllowed;
        apply();
    });
    connect(settings.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == viewSettigns->hidden.name())
            shownHere = false;
        updatePodParams();
    });
    connect(this, &ResizableWindow::placeChanged, this, [this] { updateViewSettigns(); });
    connect(this, &ResizableWindow::maximizeChanged, this, [this] { updateViewSettigns(); });
    connect(this, &ResizableWindow::hideChanged, this, [this] {
        if (std::exchange(shownHere, false))
            return;
        viewSettigns->hidden.change(state.hide);
        PVAPI::changeViewSettingsOnServer(*viewSettigns);
    });
    connect(this, &ResizableWindow::depthChanged, this,
            [this] { PVAPI::changeDepthOnServer(viewSettigns->uid); });
}

void ResizableWindowExtended::updatePodParams() {
    if (!outOfLayout) {
        state.widthPercent = viewSettigns->widthPercent;
        state.heightPercent = viewSettigns->heightPercent;
        state.maximize = viewSettigns->isMaximized;
    }
    state.hide = (viewSettigns->hidden && !shownHere) || !hasSomething();
    state.xPercent = viewSettigns->xPercent;
    state.yPercent = viewSettigns->yPercent;
    apply();
    if (viewSettigns->toFront) {
        viewSettigns->toFront = false;
        if (container())
            thisToFront();
    }
}

void ResizableWindowExtended::showHere() {
    shownHere = viewSettigns->hidden;
    updatePodParams();
}

void ResizableWindowExtended::updateViewSettigns() {
    // A copy, since each change of a field below makes updatePodParams() write into `state`.
    const WindowState now = state;
    viewSettigns->isMaximized.change(now.maximize);
    viewSettigns->heightPercent.change(now.heightPercent);
    viewSettigns->widthPercent.change(now.widthPercent);
    viewSettigns->xPercent.change(now.xPercent);
    viewSettigns->yPercent.change(now.yPercent);
    PVAPI::changeViewSettingsOnServer(*viewSettigns);
}

} // namespace palvant::desktop
