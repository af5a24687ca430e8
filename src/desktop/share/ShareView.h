#pragma once

#include "desktop/ResizableWindowExtended.h"
#include "modules/share/model/ShareWindowVO.h"

class QStackedWidget;

namespace palvant {
class TabBarExtended;
}

namespace palvant::desktop {

// A window with shared content. All participants see the selected area. Those who may share content also have
// a tab for each area.
class ShareView final : public ResizableWindowExtended {
    Q_OBJECT

public:
    explicit ShareView(const controlpanel::ViewSettingsPointer &settings);

private:
    void setTexts();
    void setTitle();

    // The server may send the content later than the window.
    bool hasSomething() const override { return m_model != nullptr; }
    void findModel();
    void followAreas();
    void showSelected();
    void showPage(QWidget *page);
    QWidget *pageOf(const share::AreaPointer &area);
    QWidget *createEmptyPage();
    void openSomething();

    void chooseTab(int index);
    void closeTab(int index);

    share::WindowPointer m_model;
    TabBarExtended *const shareAreaSelectorTabBar;
    QStackedWidget *const shareWindowsContainer;
    QList<share::AreaPointer> m_areas;               // in the order of the tabs
    std::map<share::AreaPointer, QWidget *> m_pages; // each made when it is shown first
};

} // namespace palvant::desktop
