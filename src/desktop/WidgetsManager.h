#pragma once

#include "modules/controlpanel/ControlPanelModel.h"

namespace palvant {
class ResizableWindowsContainer;
}

namespace palvant::desktop {

class ResizableWindowExtended;

// Makes a window for each record in the control panel's list, and deletes it when its record is removed. This
// begins when all modules have loaded.
class WidgetsManager final : public QObject {
    Q_OBJECT

public:
    explicit WidgetsManager(ResizableWindowsContainer *podArea);

    // Returns a null pointer if there is no such window.
    ResizableWindowExtended *getPodWidgetByUid(const QString &uid) const;
    void bringWindowToTop(const QString &uid);

private:
    void followList();
    void addPodView(const controlpanel::ViewSettingsPointer &settings);
    void uncover();

    ResizableWindowsContainer *const m_podArea;
    const std::shared_ptr<controlpanel::ViewSettingsList> m_list;
    QStringList m_unknown; // names of windows that don't exist; each is logged only once
};

} // namespace palvant::desktop
