#include "mobile/MenuView.h"

#include "lib/texts/Resource.h"
#include "mobile/MobileManager.h"
#include "mobile/SettingsButtonGroup.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QScrollArea>

namespace palvant::mobile {

static constexpr int formWidth = 860;

MenuView::MenuView(bool isFirstScreen)
    : settingsMenu(new QAction(this)), exitMenu(new QAction(this)), m_isFirstScreen(isFirstScreen) {
    addActions({settingsMenu, exitMenu});
    settingsMenu->setData("settings");
    exitMenu->setData("exit");
    connect(settingsMenu, &QAction::triggered, this, [] { MobileManager::instance().showSettings(); });
    connect(exitMenu, &QAction::triggered, this, [] { MobileManager::instance().exit(); });
    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &MenuView::setTexts);
}

void MenuView::setForm(QLayout *form) {
    auto *content = new QWidget;
    content->setMinimumWidth(1); // the form fits a narrow phone, too, and only its height may need scrolling
    auto *page = new QGridLayout(content);
    page->setContentsMargins(0, 0, 0, 0);
    page->setColumnStretch(0, 1);
    page->setColumnMinimumWidth(1, dp(formWidth));
    page->setColumnStretch(2, 1);
    // The form stands between two empty rows. So it is only as high as its texts need in this width.
    page->setRowStretch(0, 1);
    page->addLayout(form, 1, 1);
    page->setRowStretch(2, 1);

    auto *layers = new QGridLayout(this);
    layers->setContentsMargins(dp(theme::gap), dp(theme::gap), dp(theme::gap), dp(theme::gap));
    layers->addWidget(scrollArea(content), 0, 0);
    layers->addWidget(new SettingsButtonGroup, 0, 0, Qt::AlignTop | Qt::AlignRight);
}

void MenuView::setTexts() {
    settingsMenu->setText(text("mobile", "settings"));
    exitMenu->setText(m_isFirstScreen ? text("mobile", "exit")
                                      : text("controlpanel", "headerLeaveConference"));
}

} // namespace palvant::mobile
