#pragma once

#include "modules/controlpanel/ControlPanelModel.h"

namespace palvant {
class ResizableWindowsContainer;
}

namespace palvant::desktop {

class ResizableWindowExtended;

// Keeps the windows of the room as the control panel's list has them, from the moment when all modules are
// there.
class WidgetsManager final : public QObject {
    Q_OBJECT

public:
    explicit WidgetsManager(ResizableWindowsContainer *podArea);

    // None when no window has that record.
    ResizableWindowExtended *getPodWidgetByUid(const QString &uid) const;
    void bringWindowToTop(const QString &uid);

private:
    void followList();
    void addPodView(const controlpanel::ViewSettingsPointer &settings);

    ResizableWindowsContainer *const m_podArea;
    const std::shared_ptr<controlpanel::ViewSettingsList> m_list;
    QStringList m_unknown; // names that have been told
};

} // namespace palvant::desktop
