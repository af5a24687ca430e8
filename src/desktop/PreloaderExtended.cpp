#include "desktop/PreloaderExtended.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "core/events/RecordErrorEvent.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesConfig.h"
#include "desktop/authorization/LoginView.h"
#include "desktop/personaldata/PersonalDataForm.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/LogUtil.h"
#include "lib/log/Secrets.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "modules/recordplayback/RecordFileReader.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ProgressBar.h"
#include "shell/Room.h"

#include <QFileDialog>

namespace palvant::desktop {

using authorization::AuthorizationController;
using authorization::AuthorizationModule;
using personaldata::PersonalDataController;
using personaldata::PersonalDataModule;
using recordplayback::RecordFileReader;

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.desktop.PreloaderExtended");

static constexpr int barWidth = 600;
static constexpr double startValue = 40;
static constexpr double fullValue = 100;

static const QString lastPortal = "portal";

static QString portalForCodes() {
    const QString last = Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, lastPortal).toString();
    return last.isEmpty() ? PALVANT_PORTAL : last;
}

shell::LaunchLink PreloaderExtended::roomOf(const QString &linkOrCode) {
    return shell::LaunchLink::typed(linkOrCode, portalForCodes());
}

PreloaderExtended::PreloaderExtended(const QString &link, bool asksFirst)
    : m_link(link), m_display(new QWidget), m_progressBar(new ProgressBar(text("desktop", "progress"))),
      m_loadingInfo(new Label("muted")), m_sendLog(new Button("borderlessButton")),
      m_formArea(new QVBoxLayout) {
    auto *display = new QVBoxLayout(m_display);
    display->setContentsMargins(0, 0, 0, 0);
    display->setSpacing(dp(theme::gap));
    display->addWidget(m_progressBar);
    display->addWidget(m_loadingInfo);
    m_display->setFixedWidth(dp(barWidth));
    m_sendLog->hide(); // until the portal is known
    m_progressBar->setLabel("%3%%");
    m_progressBar->setProgress(startValue, fullValue);

    m_formArea->addWidget(m_display, 0, Qt::AlignHCenter);
    auto *bottom = new QHBoxLayout;
    bottom->addWidget(new Label("muted", "Palvant " + Const::VERSION));
    bottom->addStretch();
    bottom->addWidget(m_sendLog);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(dp(theme::margin), dp(theme::margin), dp(theme::margin), dp(theme::gap));
    // The logo stands above the message boxes, which are in the middle.
    column->addStretch(1);
    column->addWidget(new ImageEX("logo"), 0, Qt::AlignHCenter);
    column->addStretch(2);
    column->addLayout(m_formArea);
    column->addStretch(3);
    column->addLayout(bottom);

    setTexts();
    connect(&Resource::i(), &Resource::textsChanged, this, &PreloaderExtended::setTexts);
    connect(m_sendLog, &QAbstractButton::clicked, this, &PreloaderExtended::sendLog);
    connect(&m_paramsLoader, &shell::ParamsLoader::loaded, this, [this](const QVariantMap &parameters) {
        Cookies::i().setCookies(Const::ROOM_COOKIES, lastPortal, roomOf(m_link).serverAddress);
        enter(parameters);
    });
    connect(&m_paramsLoader, &shell::ParamsLoader::refused, this, [this](const QString &error) {
        const QString message = text("mobile", "error_" + error);
        askAgain(message.isNull() ? text("desktop", "responseError") : message);
    });
    connect(&m_paramsLoader, &shell::ParamsLoader::failed, this, [this](const QString &reason) {
        log.error("Connection error: {0}", shell::LaunchLink::masked(reason));
        askAgain(text("desktop", "responseError"));
    });
    connect(&m_startWatch, &shell::StartWatch::backToStart, this, [this] {
        shell::leaveRoom();
        askForLink();
    });
    connect(&ModulesConfig::instance(), &ModulesConfig::preloaderUpdate, this,
            &PreloaderExtended::showProgress);

    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(PreloaderEvent::PRELOADER_TEXT, this, &PreloaderExtended::showText);
    bus.subscribe(SystemEvent::ALL_MODULES_INITIALIZED, this, &PreloaderExtended::allModulesInitialized);
    bus.subscribe(SystemEvent::CONNECTION_ERROR, this, &PreloaderExtended::connectionError);

    const AuthorizationController *signIn = AuthorizationModule::getInstance().controller();
    connect(signIn, &AuthorizationController::signInOpened, this, [this] { setForm(new LoginView); });
    connect(signIn, &AuthorizationController::signInClosed, this, [this] { setForm(nullptr); });
    const PersonalDataController *profile = PersonalDataModule::getInstance().controller();
    connect(profile, &PersonalDataController::profileOpened, this,
            [this](const auto &own) { setForm(new PersonalDataForm(own, PersonalDataForm::StartScreen)); });
    connect(profile, &PersonalDataController::profileAccepted, this, [this] { setForm(nullptr); });

    whenCreated(this, [this, asksFirst] {
        if (PlayerType::isDesktopReplay())
            openRecording();
        else if (asksFirst)
            askForLink();
        else
            connectToPortal();
    });
}

void PreloaderExtended::setTexts() {
    m_sendLog->setText(text("desktop", "sendLog"));
}

void PreloaderExtended::connectToPortal() {
    if (m_link.trimmed().isEmpty())
        return askForLink();
    const shell::LaunchLink room = roomOf(m_link);
    if (!room.hasHost() || room.userCode.isEmpty())
        return askAgain(text("desktop", room.hasHost() ? "linkUnknown" : "portalUnknown"),
                        text("desktop", "linkTitle"));
    Secrets::add(room.userCode);
    m_loadingInfo->setText(text("mobile", "connecting"));
    m_paramsLoader.load(room.serverAddress, room.userCode);
}

void PreloaderExtended::openRecording() {
    if (m_link.isEmpty())
        return chooseRecording();
    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(RecordErrorEvent::FILE_ERROR, this, &PreloaderExtended::recordingFailed);
    bus.subscribe(RecordErrorEvent::VERSION_ERROR, this, &PreloaderExtended::recordingFailed);
    RecordFileReader &reader = RecordFileReader::getInstance();
    connect(&reader, &RecordFileReader::progress, this,
            [this](double share) { m_progressBar->setProgress(qRound(startValue * share), fullValue); });
    connect(&reader, &RecordFileReader::recordFileUnziped, this, [&reader] { reader.startReadInitData(); });
    connect(&reader, &RecordFileReader::initDataLoaded, this, [this] {
        enter({{"portalAddress", PVAPI::getPortalAddressForOfflineRecord()}});
        // All answers from a file come at once. If a module hasn't loaded by now, the file lacks its data.
        if (!SystemEvent::isAllModulesInitialized) {
            shell::leaveRoom();
            RecordErrorEvent(RecordErrorEvent::FILE_ERROR).dispatch();
        }
    });
    m_progressBar->setProgress(0, fullValue);
    m_loadingInfo->setText(text("replayPlayback", "opening"));
    reader.setFile(m_link);
}

void PreloaderExtended::recordingFailed(const RecordErrorEvent &event) {
    if (event.type() == RecordErrorEvent::VERSION_ERROR)
        return chooseRecording(richText("replayPlayback", "versionError", {event.value()}));
    chooseRecording(text("replayPlayback", event.value().isEmpty() ? "fileError" : event.value()));
}

void PreloaderExtended::chooseRecording(const QString &message) {
    const auto choose = [this] {
        auto *dialog =
            new QFileDialog(window(), text("replayPlayback", "choose"), QFileInfo(m_link).path(),
                            text("replayPlayback", "files") + " (*." + Const::ARCHIVE_EXTENSION + ')');
        dialog->setAttribute(Qt::WA_DeleteOnClose);
        dialog->setFileMode(QFileDialog::ExistingFile);
        connect(dialog, &QFileDialog::fileSelected, this, &PreloaderExtended::restarted);
        connect(dialog, &QFileDialog::rejected, this, [this] { chooseRecording(); });
        dialog->open();
    };
    AlertEX::show({.message = message.isEmpty() ? text("replayPlayback", "wanted") : message,
                   .title = text("replayPlayback", "title"),
                   .comesByItself = true,
                   .okLabel = text("replayPlayback", "choose"),
                   .okHandler = choose});
}

void PreloaderExtended::enter(const QVariantMap &parameters) {
    const RuntimeInfo &runtime = PlayerType::runtime();
    log.info("Manufacturer: {0}, version: {1}, debugger: {2}, OS: {3}", runtime.manufacturer, runtime.version,
             runtime.isDebugger, runtime.system);
    log.info("System URL: {0}", parameters.value("portalAddress"));
    m_sendLog->setVisible(!parameters.value("portalAddress").toString().isEmpty());
    emit entering(parameters);
    shell::enterRoom(parameters);
}

void PreloaderExtended::showProgress(const PreloaderEvent &event) {
    const double share = double(event.currentStep()) / event.totalSteps();
    m_progressBar->setProgress(qRound(startValue + (fullValue - startValue) * share), fullValue);
    showText(event);
}

void PreloaderExtended::showText(const PreloaderEvent &event) {
    m_loadingInfo->setText(event.text());
}

void PreloaderExtended::askForLink() {
    const bool takesCodes = !portalForCodes().isEmpty();
    askAgain(text("desktop", takesCodes ? "linkOrCodeWanted" : "linkWanted"), text("desktop", "linkTitle"));
}

// --- Errors

void PreloaderExtended::connectionError(const SystemEvent &) {
    askAgain(text("auth", "alertConnectionErrorText"));
}

void PreloaderExtended::askAgain(const QString &message, const QString &title) {
    const bool canSendLog = !m_sendLog->isHidden();
    const auto sendLogAndAsk = [=, this] {
        emit sendLog();
        askAgain(message, title);
    };
    const QString host = shell::LaunchLink(portalForCodes()).host();
    const QString codes = host.isEmpty() ? QString() : "<br><br>" + richText("desktop", "codeGoesTo", {host});
    AlertEX::show({.message = message + codes,
                   .title = title.isEmpty() ? text("auth", "error") : title,
                   .buttons = canSendLog ? AlertEX::NO | AlertEX::OK : AlertEX::OK,
                   .okLabel = text("desktop", "tryAgain"),
                   .noLabel = text("desktop", "sendLog"),
                   .request = m_link,
                   .prompt = text("desktop", "linkExample"),
                   .okHandler = [this](const QString &link) { emit restarted(link.trimmed()); },
                   .noHandler = sendLogAndAsk});
}

// --- Forms

void PreloaderExtended::signIn() {
    if (!m_form)
        setForm(new LoginView);
}

void PreloaderExtended::setForm(QWidget *form) {
    if (m_form)
        m_form->deleteLater();
    m_form = form;
    m_display->setVisible(!form);
    if (form)
        m_formArea->addWidget(form, 0, Qt::AlignHCenter);
}

} // namespace palvant::desktop
