#include "desktop/share/NoShareWindow.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/ShareWindowVO.h"
#include "modules/share/views/SimpleAreaView.h"
#include "platform/widgets/Button.h"

#include <QVBoxLayout>

namespace palvant::desktop {

using permissions::anyOf;
using permissions::PermissionVO;

namespace {

// The window that the room looked at last.
void showAgain() {
    const share::WindowPointer window = PVAPI::shareGetMainWindow();
    if (const auto view = window ? ModelsFacade::getViewSettingsByModelId(window->id) : nullptr)
        PVAPI::controlPanelSetViewHidden(*view, false);
}

// The button follows the same rules as its entry in the menu "View", and as the menu itself.
QWidget *makePage(const QString &notice, const QString &label, const permissions::Conditions &conditions,
                  void (*open)()) {
    auto *page = new share::SimpleAreaView(text("share", notice));
    if (!PlayerType::isWeb())
        return page;
    auto *button = new Button("greyButton", text("share", label));
    auto *menu = new QWidget;
    (new QVBoxLayout(menu))->addWidget(button);
    page->add(menu);
    permissions::allow(menu, anyOf({PermissionVO::ROOM_ADMINISTRATION, PermissionVO::LAYOUT_MANAGEMENT}));
    permissions::allow(button, conditions);
    QObject::connect(button, &QAbstractButton::clicked, button, open);
    return page;
}

} // namespace

NoShareWindow::NoShareWindow() {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    const auto &views = ModelsFacade::getViewsSettingsList();
    connect(&views, &ObservableListBase::listChanged, this, &NoShareWindow::follow);
    connect(&views, &ObservableListBase::recordChanged, this, &NoShareWindow::follow);
    inEachLanguage(this, [this] { build(); });
}

void NoShareWindow::build() {
    delete m_hidden;
    delete m_closed;
    const auto &model = *controlpanel::ControlPanelModule::getInstance().model();
    m_hidden = makePage(
        "labelContentHidden", "btnShowContent",
        anyOf({PermissionVO::SHARE_ADMINISTRATION, PermissionVO::LAYOUT_MANAGEMENT, model.asynchronization}),
        showAgain);
    m_closed = makePage("labelNoWindow", "btnOpenWindow", {PermissionVO::SHARE_ADMINISTRATION},
                        [] { PVAPI::shareAddShareWindowOnServer(); });
    layout()->addWidget(m_hidden);
    layout()->addWidget(m_closed);
    follow();
}

void NoShareWindow::follow() {
    bool isShown = false, isHidden = false;
    for (const auto &view : ModelsFacade::getViewsSettingsList()) {
        if (view->name == Const::SHARE_WINDOW)
            (view->hidden ? isHidden : isShown) = true;
    }
    m_hidden->setVisible(isHidden);
    m_closed->setHidden(isHidden);
    setHidden(isShown || ModelsFacade::getViewsSettingsList().isEmpty());
}

} // namespace palvant::desktop
