#include "desktop/controlpanel/SettingsView.h"

#include "core/translationsettings/StoredSettings.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/PopupManager.h"
#include "desktop/controlpanel/AudioSettingsView.h"
#include "desktop/controlpanel/VideoSettingsView.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/TabBarExtended.h"

#include <QStackedWidget>

namespace palvant::desktop {

static constexpr QSize usualSize{530, 460};

static constexpr TextsOf label{"controlpanel"};

void SettingsView::showSettingsInfo(Page page) {
    PopupManager::getInstance().showView([page] { return new SettingsView(page); }, true);
}

SettingsView::SettingsView(Page page)
    : SettingsView(label("titleSettings"), TranslationSettingsManager::instance().userSettings(), true,
                   page) {}

SettingsView::SettingsView(const QString &title, const Settings &settings, bool isOwn, Page page)
    : PopupGroupExtended(title), m_settings(settings), videoSettings(new VideoSettingsView(settings, isOwn)),
      audioSettings(new AudioSettingsView(settings, isOwn)),
      okButton(new Button("greenButton", label("btnOk"))),
      applyButton(new Button("greyButton", label("btnApply"))) {
    resize(usualSize);
    auto *settingsTabs = new TabBarExtended(title);
    settingsTabs->setClosePolicy(TabBarExtended::CLOSE_NEVER);
    settingsTabs->addTab(label("btnCamera"));
    settingsTabs->addTab(label("btnMicrophone"));
    settingsTabs->setSelectedIndex(page);
    auto *viewStack = new QStackedWidget;
    viewStack->addWidget(videoSettings);
    viewStack->addWidget(audioSettings);
    viewStack->setCurrentIndex(page);
    auto *cancelButton = new Button("greyButton", label("btnCancel"));
    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(dp(theme::gap));
    buttons->addStretch();
    for (QWidget *button : {cancelButton, applyButton, okButton})
        buttons->addWidget(button);
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(settingsTabs);
    column->addWidget(viewStack, 1);
    column->addLayout(buttons);
    setContent(content);
    setMainButton(okButton);

    connect(settingsTabs, &TabBarExtended::changed, viewStack, &QStackedWidget::setCurrentIndex);
    for (const DeviceSettingsView *view :
         std::initializer_list<DeviceSettingsView *>{videoSettings, audioSettings})
        connect(view, &DeviceSettingsView::changed, this, [this] { setChanged(true); });
    connect(applyButton, &QAbstractButton::clicked, this, &SettingsView::apply);
    connect(okButton, &QAbstractButton::clicked, this, [this] {
        apply();
        closeView();
    });
    connect(cancelButton, &QAbstractButton::clicked, this, &SettingsView::closeView);
    setChanged(false);
}

void SettingsView::setChanged(bool changed) {
    okButton->setEnabled(changed);
    applyButton->setEnabled(changed);
}

// The preview ends first, since the broadcast may need the same camera.
void SettingsView::apply() {
    setChanged(false);
    videoSettings->removeCamera();
    videoSettings->saveSettings();
    audioSettings->saveSettings();
    send(*m_settings);
}

void SettingsView::send(const UserBroadcastingSettings &settings) {
    StoredSettings::save(settings);
    PVAPI::resetOwnStream();
}

} // namespace palvant::desktop
