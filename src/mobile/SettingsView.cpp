#include "mobile/SettingsView.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/FlexLocalizer.h"
#include "mobile/CamerasPopUp.h"
#include "mobile/LanguagesPopUp.h"
#include "mobile/MobileManager.h"
#include "mobile/PopUpSizeManager.h"
#include "platform/media/Devices.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"
#include "platform/widgets/phone/ClickableContainer.h"
#include "shell/LaunchLink.h"

#include <QDesktopServices>
#include <QScrollArea>

namespace palvant::mobile {

static constexpr int columnWidth = 1200;

// The question or chooser that was opened last. It closes with the settings.
static QPointer<PopUp> question;

SettingsView::SettingsView()
    : backButton(new Button("borderlessButton")), title(new Label("title")),
      serverAddress(new SettingsRow("server")), camera(new SettingsRow("camera")),
      language(new SettingsRow("language")), policy(new SettingsRow("privacy")) {
    setAttribute(Qt::WA_Resized); // Qt must not set the size, since updatePopUpPosition() does
    backButton->setPicture("back");
    auto *header = new QHBoxLayout;
    header->setSpacing(dp(theme::gap));
    header->addWidget(backButton);
    header->addWidget(title, 1);

    auto *rows = new QWidget;
    rows->setMaximumWidth(dp(columnWidth));
    auto *column = new QVBoxLayout(rows);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    for (SettingsRow *row : {serverAddress, camera, language, policy})
        column->addWidget(row);
    column->addStretch();

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(dp(theme::gap), dp(theme::gapSmall), dp(theme::gap), 0);
    page->addLayout(header);
    page->addWidget(scrollArea(rows), 1);

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &SettingsView::setTexts);
    connect(&MobileManager::instance().settings, &Record::fieldChanged, this, &SettingsView::setTexts);
    connect(&media::Devices::instance(), &media::Devices::changed, this, &SettingsView::setTexts);
    connect(backButton, &QAbstractButton::clicked, this, [this] { close(); });
    connect(serverAddress, &QAbstractButton::clicked, this, [] { showAddressAlert(); });
    connect(camera, &QAbstractButton::clicked, this, &SettingsView::askForCamera);
    connect(language, &QAbstractButton::clicked, this, &SettingsView::chooseLanguage);
    connect(policy, &QAbstractButton::clicked, this,
            [] { QDesktopServices::openUrl(text("mobile", "privacyURL")); });
}

void SettingsView::setTexts() {
    const MobileManager &manager = MobileManager::instance();
    setAccessibleName(text("mobile", "settings"));
    title->setText(accessibleName());
    backButton->setAccessibleName(text("mobile", "back"));
    serverAddress->setTitle(text("mobile", "serverAddress"));
    serverAddress->setValue(manager.settings.serverAddress);
    camera->setTitle(text("mobile", "camera"));
    const QString chosen =
        TranslationSettingsManager::isCameraPermissionGranted() ? manager.chosenCamera() : QString();
    camera->setValue(chosen.isEmpty() ? text("mobile", "cameraNull") : CamerasPopUp::labelOf(chosen));
    language->setTitle(text("mobile", "language"));
    language->setValue(FlexLocalizer::instance().selectedLocale()->label);
    policy->setTitle(text("mobile", "privacyPolicy"));
}

void SettingsView::close(bool commit, const QVariant &data) {
    if (question)
        question->close();
    PopUp::close(commit, data);
}

void SettingsView::updatePopUpPosition() {
    setGeometry(layer()->area());
}

void SettingsView::paintEvent(QPaintEvent *) {
    QPainter(this).fillRect(rect(), theme::background);
}

// --- The portal's address

static void askForAddress(const QString &known, const std::function<void()> &given);

static void changeAddress(const QString &typed, const std::function<void()> &given) {
    const QString entry = typed.trimmed();
    if (entry.isEmpty())
        return;
    const QString address = entry.contains("://") ? entry : "http://" + entry;
    if (const QUrl url(address); url.isValid() && !url.host().isEmpty()) {
        const shell::LaunchLink link(address); // the participant may have pasted the link of an invitation
        MobileSettings &settings = MobileManager::instance().settings;
        if (!link.userCode.isEmpty())
            settings.userCode = link.userCode;
        settings.setSettings("serverAddress", link.serverAddress);
        return given();
    }
    question = AlertEX::show({.message = text("mobile", "serverAddressError"),
                              .title = text("mobile", "error"),
                              .okHandler = [=] { askForAddress(entry, given); }});
}

static void askForAddress(const QString &known, const std::function<void()> &given) {
    question = AlertEX::show({.message = known.isEmpty() ? text("mobile", "serverAddressText") : QString(),
                              .title = text("mobile", "serverAddress"),
                              .buttons = AlertEX::OK | AlertEX::CANCEL,
                              .request = known,
                              .prompt = text("mobile", "serverAddressExample"),
                              .okHandler = [given](const QString &typed) { changeAddress(typed, given); }});
}

void SettingsView::showAddressAlert(const std::function<void()> &given) {
    askForAddress(MobileManager::instance().settings.serverAddress, given);
}

// --- The camera

void SettingsView::askForCamera() {
    TranslationSettingsManager::requestCamera([view = QPointer(this)](const QString &answer) {
        if (!view || !view->isOpen())
            return;
        if (answer == TranslationSettingsManager::GRANTED)
            view->chooseCamera();
        else if (answer == TranslationSettingsManager::DENIED)
            question = AlertEX::show({.message = text("mobile", "messMobileCamDenied"),
                                      .title = text("alerts", "labelAttention")});
    });
}

void SettingsView::chooseCamera() {
    MobileManager::instance().cameraPermissionGranted();
    setTexts();
    openChooser(new CamerasPopUp(camera->value()), 80);
}

// --- The language

void SettingsView::chooseLanguage() {
    openChooser(new LanguagesPopUp, 50);
}

void SettingsView::openChooser(PopUp *chooser, int percent) {
    chooser->setMinimumWidth(PopUpSizeManager::getPercentageSquare(width(), height(), percent).width());
    chooser->open(this, true);
    question = chooser;
}

} // namespace palvant::mobile
