#include "mobile/LoginView.h"

#include "core/events/SystemEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/LogUtil.h"
#include "lib/log/Secrets.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "mobile/MobileManager.h"
#include "mobile/SettingsView.h"
#include "platform/device/Device.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WaitingBar.h"
#include "platform/widgets/phone/Navigator.h"
#include "shell/LaunchLink.h"

namespace palvant::mobile {

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.mobile.view.LoginView");

LoginView::LoginView()
    : MenuView(true), title(new Label("headline")), explanation(new Label("muted")),
      codeEntrance(new QWidget), code(new RoundedTextInput), portal(new Label("muted")),
      connectButton(new Button("greenButton")), progress(new QWidget), connecting(new Label("muted")) {
    explanation->setWordWrap(true);
    auto *entry = new QGridLayout(codeEntrance);
    entry->setContentsMargins(0, 0, 0, 0);
    entry->setVerticalSpacing(dp(theme::gap));
    entry->addWidget(explanation, 0, 0, 1, 2);
    entry->addWidget(code, 1, 0);
    entry->addWidget(connectButton, 1, 1);
    portal->setWordWrap(true); // the end of a long name tells whose server it is
    entry->addWidget(portal, 2, 0, 1, 2);
    auto *waiting = new QVBoxLayout(progress);
    waiting->setContentsMargins(0, 0, 0, 0);
    waiting->setSpacing(dp(theme::gap));
    waiting->addWidget(connecting);
    waiting->addWidget(new WaitingBar);
    progress->hide();
    // The hidden form keeps its size, so that nothing moves when the progress bar takes its place.
    QSizePolicy policy = codeEntrance->sizePolicy();
    policy.setRetainSizeWhenHidden(true);
    codeEntrance->setSizePolicy(policy);
    auto *state = new QGridLayout;
    state->addWidget(codeEntrance, 0, 0);
    state->addWidget(progress, 0, 0, Qt::AlignTop);

    auto *form = new QVBoxLayout;
    form->setSpacing(dp(theme::gap));
    auto *logo = new ImageEX("logo");
    form->addWidget(logo, 0, Qt::AlignLeft);
    form->addSpacing(dp(theme::gap));
    form->addWidget(title);
    form->addLayout(state);
    setForm(form);

    // A code is accepted only with the letters that the invitation has.
    code->setInputMethodHints(Qt::ImhNoAutoUppercase | Qt::ImhNoPredictiveText);

    // On a phone held sideways, the keyboard leaves no room for the logo.
    connect(this, &View::softKeyboardActivate, logo, &QWidget::hide);
    connect(this, &View::softKeyboardDeactivate, logo, &QWidget::show);

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &LoginView::setTexts);
    connect(code, &QLineEdit::textChanged, this, &LoginView::showPortal);
    connect(code, &QLineEdit::returnPressed, this, &LoginView::connectToRoom);
    connect(connectButton, &QAbstractButton::clicked, this, &LoginView::connectAfterKeyboard);
    connect(&paramsLoader, &shell::ParamsLoader::loaded, this,
            [](const QVariantMap &parameters) { MobileManager::instance().load(parameters); });
    connect(&paramsLoader, &shell::ParamsLoader::refused, this, [this](const QString &error) {
        const QString message = text("mobile", "error_" + error);
        if (message.isNull())
            requestFailed("Unknown error " + error);
        else
            showError(message);
    });
    connect(&paramsLoader, &shell::ParamsLoader::failed, this, &LoginView::requestFailed);
    const Field<QString> &known = MobileManager::instance().settings.userCode;
    connect(&MobileManager::instance().settings, &Record::fieldChanged, this,
            [this, &known](const QString &name) {
                if (name == known.name())
                    code->setText(known);
                showPortal();
            });
    StaticDispatcher::instance().subscribe(SystemEvent::CLEAR_ALL_MODULES, this, &LoginView::stop);
    whenCreated(this, [this] { created(); });
}

void LoginView::setTexts() {
    setWindowTitle(text("mobile", "loginTitle"));
    title->setText(windowTitle());
    explanation->setText(text("mobile", "loginText"));
    code->setPrompt(text("mobile", "code"));
    connectButton->setText(text("mobile", "connect"));
    connecting->setText(text("mobile", "connecting"));
    showPortal();
}

void LoginView::showPortal() {
    const QString host =
        shell::LaunchLink::typed(code->text(), MobileManager::instance().settings.serverAddress).host();
    portal->setText(host.isEmpty() ? QString() : text("mobile", "codeGoesTo", {host}));
}

void LoginView::created() {
    if (Navigator::of(this)->activeView() != this)
        return; // another link has opened a newer view meanwhile
    log.debug("LoginView created");
    const MobileManager &manager = MobileManager::instance();
    code->setText(manager.settings.userCode);
    code->invite();
    if (manager.autoConnect)
        connectToRoom();
    else if (manager.settings.serverAddress->isEmpty())
        SettingsView::showAddressAlert();
}

void LoginView::connectAfterKeyboard() {
    if (!MobileManager::instance().usingKeyboard())
        return connectToRoom();
    Navigator::of(this)->listenToKeyboard(this, [this](SoftKeyboard notice) {
        if (notice == SoftKeyboard::Deactivate)
            connectToRoom();
    });
    Device::instance().hideKeyboard();
}

void LoginView::connectToRoom() {
    stop();
    MobileSettings &settings = MobileManager::instance().settings;
    const auto room = shell::LaunchLink::typed(code->text(), settings.serverAddress);
    settings.serverAddress = room.serverAddress;
    code->setText(room.userCode);
    if (settings.serverAddress->isEmpty())
        return SettingsView::showAddressAlert([view = QPointer(this)] {
            if (view)
                view->connectAfterKeyboard();
        });
    if (code->text().isEmpty())
        return showError(text("mobile", "enterCode"));
    MobileManager::instance().room = room;
    Secrets::add(code->text());
    log.debug("Connect to {0} with code {1}", shell::LaunchLink::masked(settings.serverAddress),
              code->text());
    showCodeEntrance(false);
    paramsLoader.load(settings.serverAddress(), code->text());
    settings.setSettings("userCode", code->text());
}

void LoginView::showCodeEntrance(bool isShown) {
    if (!isShown)
        setFocus(); // otherwise the next control would get the keyboard
    codeEntrance->setVisible(isShown);
    progress->setVisible(!isShown);
    if (isShown)
        code->invite();
}

void LoginView::requestFailed(const QString &reason) {
    log.error("Connection error: {0}", shell::LaunchLink::masked(reason));
    showError(text("mobile", "responseError"));
}

void LoginView::showError(const QString &message) {
    showCodeEntrance(true);
    AlertEX::show({.message = message, .title = text("mobile", "error")});
}

void LoginView::stop() {
    paramsLoader.stop();
    if (Navigator *navigator = Navigator::of(this))
        navigator->stopListening(this);
}

} // namespace palvant::mobile
