#include "desktop/share/ShareView.h"

#include "desktop/share/AreaViewFactory.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/DesktopShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/views/SimpleAreaView.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/desktop/TabBarExtended.h"

#include <QStackedWidget>

namespace palvant::desktop {

using permissions::PermissionVO;
using share::AreaPointer;

static const QString sharing = PermissionVO::SHARE_CONTENT_SHARING;

ShareView::ShareView(const controlpanel::ViewSettingsPointer &settings)
    : ResizableWindowExtended(settings), shareAreaSelectorTabBar(new TabBarExtended({})),
      shareWindowsContainer(new QStackedWidget) {
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(shareAreaSelectorTabBar);
    column->addWidget(shareWindowsContainer, 1);
    setContent(content);
    shareWindowsContainer->setMinimumSize(1, 1); // so that the window can be made small
    permissions::allow(shareAreaSelectorTabBar, {sharing});
    permissions::follow(this, {sharing}, [this](bool) { setTitle(); });
    connect(shareAreaSelectorTabBar, &TabBarExtended::changed, this, &ShareView::chooseTab);
    connect(shareAreaSelectorTabBar, &TabBarExtended::closeClicked, this, &ShareView::closeTab);
    connect(shareAreaSelectorTabBar, &TabBarExtended::plusClicked, this, &ShareView::openSomething);
    connect(&ModelsFacade::getShareWindowsList(), &ObservableListBase::listChanged, this,
            &ShareView::findModel);
    connect(settings.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (m_model && field == viewSettigns->hidden.name())
            m_model->visible = !viewSettigns->hidden;
    });
    connect(&Resource::i(), &Resource::textsChanged, this, &ShareView::setTexts);
    setTexts();
    findModel();
}

// All pages are made anew, with the texts of the new language.
void ShareView::setTexts() {
    for (const auto &[area, page] : std::exchange(m_pages, {}))
        delete page;
    showSelected();
    shareAreaSelectorTabBar->setAccessibleName(text("share", "labelTabs"));
    shareAreaSelectorTabBar->setPlusButton(text("share", "tipNewTab"));
}

void ShareView::setTitle() {
    const AreaPointer area = m_model ? m_model->selectedArea() : nullptr;
    const auto document = std::dynamic_pointer_cast<share::DocumentShareArea>(area);
    const bool isChoice = std::dynamic_pointer_cast<share::ChooseShareArea>(area) != nullptr;
    if (((document && document->hidden) || isChoice) && !permissions::isAllowed({sharing}))
        setWindowTitle(text("share", "labelNotActiveTraslation"));
    else
        setWindowTitle(area ? area->label() : text("desktop", viewSettigns->name));
}

// --- What it shows

void ShareView::findModel() {
    const auto &windows = ModelsFacade::getShareWindowsList();
    const share::WindowPointer model = windows.find(
        [this](const share::ShareWindowVO &window) { return window.id == viewSettigns->modelId; });
    if (!model || model == m_model)
        return;
    if (m_model) {
        m_model->disconnect(this);
        m_model->shareAreasList.disconnect(this);
    }
    m_model = model;
    connect(model.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_model->selectedAreaId.name())
            showSelected();
    });
    connect(&model->shareAreasList, &ObservableListBase::listChanged, this, &ShareView::followAreas);
    connect(&model->shareAreasList, &ObservableListBase::recordChanged, this,
            [this](const Record *area, const QString &field) {
                if (field == "label") {
                    const auto tab = std::ranges::find(m_areas, area, &AreaPointer::get) - m_areas.begin();
                    if (tab < m_areas.size())
                        shareAreaSelectorTabBar->tab(int(tab))->setLabel(m_areas[tab]->label);
                }
                setTitle();
            });
    followAreas();
    if (container())
        updatePodParams();
}

// An area whose type has changed is a new record in the same place. It gets a new tab and a new page.
void ShareView::followAreas() {
    const auto &areas = m_model->shareAreasList;
    for (qsizetype i = m_areas.size() - 1; i >= 0; --i) {
        if (areas.contains(m_areas[i]))
            continue;
        const AreaPointer gone = m_areas.takeAt(i);
        shareAreaSelectorTabBar->removeTab(int(i));
        if (const auto page = m_pages.extract(gone))
            page.mapped()->deleteLater();
    }
    for (int i = 0; i < areas.size(); ++i) {
        const AreaPointer area = areas.at(i);
        const int before = int(m_areas.indexOf(area));
        if (before < 0) {
            m_areas.insert(i, area);
            shareAreaSelectorTabBar->insertTab(i, area->label);
        } else if (before != i) {
            m_areas.move(before, i);
            shareAreaSelectorTabBar->moveTab(before, i);
        }
    }
    showSelected();
}

void ShareView::showSelected() {
    AreaPointer selected = m_model ? m_model->selectedArea() : nullptr;
    if (m_model && m_model->selectedAreaId->isEmpty())
        selected = m_areas.value(std::max(0, shareAreaSelectorTabBar->selectedIndex()));
    shareAreaSelectorTabBar->setSelectedIndex(int(m_areas.indexOf(selected)));
    showPage(pageOf(selected));
    setTitle();
}

// Somebody else may choose another tab while the participant types. The keyboard then waits for the text's
// tab. Otherwise the next space in the text would press a button, or turn a page.
void ShareView::showPage(QWidget *page) {
    if (page == shareWindowsContainer->currentWidget())
        return;
    const auto isInput = [](const QWidget *widget) {
        return widget && widget->testAttribute(Qt::WA_InputMethodEnabled);
    };
    const QWidget *const keyboard = QApplication::focusWidget();
    const bool isWaiting = keyboard == shareWindowsContainer;
    const bool isInPage = shareWindowsContainer->isAncestorOf(keyboard);
    const bool isTyping = isWaiting || isInput(keyboard);
    QWidget *const last = page->focusWidget();
    shareWindowsContainer->setCurrentWidget(page);
    if (isWaiting || isInPage)
        (isInput(last) ? last : isTyping ? shareWindowsContainer : page)->setFocus();
}

QWidget *ShareView::pageOf(const AreaPointer &area) {
    QWidget *&page = m_pages[area];
    if (!page) {
        page = area ? getView(area) : createEmptyPage();
        shareWindowsContainer->addWidget(page);
    }
    return page;
}

QWidget *ShareView::createEmptyPage() {
    auto *page = new share::SimpleAreaView(text("share", "labelNothingShared"));
    auto *open = new Button("greyButton", text("share", "btnOpenSomething"));
    page->add(open);
    permissions::allow(open, {sharing});
    connect(open, &QAbstractButton::clicked, this, &ShareView::openSomething);
    return page;
}

// --- What the participant does with the tabs

void ShareView::openSomething() {
    if (m_model)
        PVAPI::shareCreateNewEmptyArea(m_model->id);
}

void ShareView::chooseTab(int index) {
    const AreaPointer area = m_areas[index];
    if (area->type->isEmpty())
        m_model->selectedAreaId.change(area->id); // only for this participant
    else
        PVAPI::shareSetActiveAreaOnServer(m_model->id, area->id);
    // After a click on a tab, the content gets the keyboard, for example to turn pages. But if the
    // participant goes along the tabs with the arrow keys, the tabs keep it.
    QWidget *page = pageOf(area);
    if (page->focusProxy() && !shareAreaSelectorTabBar->isAncestorOf(QApplication::focusWidget()))
        page->setFocus();
}

// The tab stays until the server says that the area is gone.
void ShareView::closeTab(int index) {
    const auto remove = [windowId = m_model->id(), areaId = m_areas[index]->id()] {
        PVAPI::shareRemoveArea(windowId, areaId);
    };
    const auto desktop = std::dynamic_pointer_cast<share::DesktopShareArea>(m_areas[index]);
    if (!desktop || desktop->userName->isEmpty()) // whoever has shared it there has left
        return remove();
    AlertEX::show({.message = richText("alerts", "messDesktopUserOff", {desktop->userName}),
                   .title = text("alerts", "headerDesktopOff"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("alerts", "labelDesktopOff"),
                   .cancelLabel = text("controlpanel", "btnCancel"),
                   .okHandler = remove});
}

} // namespace palvant::desktop
