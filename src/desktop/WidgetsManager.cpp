#include "desktop/WidgetsManager.h"

#include "core/Const.h"
#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/events/SystemEvent.h"
#include "desktop/ModuleWindows.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/LogUtil.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/AccessRules.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"

namespace palvant::desktop {

using controlpanel::ControlPanelController;
using controlpanel::ControlPanelModule;
using controlpanel::ViewSettingsPointer;
using permissions::PermissionVO;

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.desktop.WidgetsManager");

WidgetsManager::WidgetsManager(ResizableWindowsContainer *podArea)
    : QObject(podArea), m_podArea(podArea),
      m_list(ControlPanelModule::getInstance().model()->viewsSettingsList) {
    StaticDispatcher::instance().subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this,
                                           &WidgetsManager::followList);
    connect(m_list.get(), &ObservableListBase::listChanged, this, &WidgetsManager::followList);
    connect(ControlPanelModule::getInstance().controller(), &ControlPanelController::depthChanged, this,
            &WidgetsManager::bringWindowToTop);
    if (PlayerType::isServerRecord())
        podArea->setWindowsChangeable(true);
    else
        permissions::follow(podArea,
                            permissions::anyOf({PermissionVO::LAYOUT_MANAGEMENT,
                                                ControlPanelModule::getInstance().model()->asynchronization}),
                            &ResizableWindowsContainer::setWindowsChangeable);
}

void WidgetsManager::followList() {
    if (!SystemEvent::isAllModulesInitialized)
        return;
    for (ResizableWindow *window : QList(m_podArea->resizebleWindows())) {
        if (!m_list->contains(static_cast<ResizableWindowExtended *>(window)->viewSettigns)) {
            m_podArea->remove(window);
            window->deleteLater();
        }
    }
    const bool hasEntered = m_podArea->resizebleWindows().isEmpty();
    for (const ViewSettingsPointer &settings : *m_list) {
        if (!getPodWidgetByUid(settings->uid))
            addPodView(settings);
    }
    if (hasEntered)
        uncover();
    ControlPanelModule::getInstance().controller()->checkAllViewCreated();
}

void WidgetsManager::addPodView(const ViewSettingsPointer &settings) {
    ResizableWindowExtended *window = getViewByName(settings);
    if (!window) {
        if (!m_unknown.contains(settings->name))
            log.error("There is no window {0}", settings->name());
        m_unknown << settings->name;
        settings->isCreated = true; // so that a replay doesn't wait for this window
        return;
    }
    window->updatePodParams();
    m_podArea->add(window);
    whenCreated(window, [settings] {
        settings->isCreated = true;
        ControlPanelModule::getInstance().controller()->checkAllViewCreated();
    });
}

// The server doesn't tell who enters in which order the windows lie. None may hide another one completely:
// most participants could not bring it to the front. Only a maximized window lies over the others, as it does
// for everybody else, but not over a poll that they are asked to answer.
void WidgetsManager::uncover() {
    const auto placeOf = [](const ResizableWindow *window) {
        const WindowState &state = window->state;
        return QRectF(state.xPercent, state.yPercent, state.widthPercent, state.heightPercent);
    };
    const QList<ResizableWindow *> windows = m_podArea->inDepth();
    for (qsizetype i = 0; i < windows.size(); ++i) {
        if (std::any_of(windows.begin() + i + 1, windows.end(), [&](const ResizableWindow *other) {
                return !other->state.hide && placeOf(other).contains(placeOf(windows[i]));
            }))
            windows[i]->bringToFront();
    }
    const auto raise = [&windows](auto isMeant) {
        for (ResizableWindow *window : windows) {
            if (isMeant(*static_cast<const ResizableWindowExtended *>(window)))
                window->bringToFront();
        }
    };
    raise([](const ResizableWindowExtended &window) { return window.state.maximize; });
    raise(
        [](const ResizableWindowExtended &window) { return window.viewSettigns->name == Const::POLL_VIEW; });
}

ResizableWindowExtended *WidgetsManager::getPodWidgetByUid(const QString &uid) const {
    for (ResizableWindow *window : m_podArea->resizebleWindows()) {
        auto *const found = static_cast<ResizableWindowExtended *>(window);
        if (found->viewSettigns->uid == uid)
            return found;
    }
    return nullptr;
}

void WidgetsManager::bringWindowToTop(const QString &uid) {
    if (!SystemEvent::isAllModulesInitialized)
        return;
    if (ResizableWindowExtended *window = getPodWidgetByUid(uid))
        return window->bringToFront();
    log.error("Can't find window with id {0}", uid);
    PVAPI::logOnServer("[CLIENT_ERROR] There was an error while application trying to bring to front window "
                       "with id={0}. No such window exists.",
                       {uid});
}

} // namespace palvant::desktop
