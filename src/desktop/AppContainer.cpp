#include "desktop/AppContainer.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "core/connection/ConnectionEvent.h"
#include "core/events/SystemEvent.h"
#include "desktop/LogPanel.h"
#include "desktop/MainView.h"
#include "desktop/wizards/WizardsView.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/LogTargets.h"
#include "lib/popups/AlertEX.h"
#include "lib/popups/KeyboardManager.h"
#include "lib/store/Cookies.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "platform/device/AnswerLimit.h"
#include "platform/device/Device.h"
#include "platform/widgets/PopUpLayer.h"
#include "shell/Room.h"

#include <QDialog>
#include <QScreen>
#include <QShortcut>
#include <QStackedLayout>
#include <QUrlQuery>

namespace palvant::desktop {

using authorization::AuthorizationModule;

static constexpr QSize smallest{900, 600};
static constexpr QSize usual{1280, 800};

static const QString place = "window";

static constexpr qint64 longestAnswer = 1 << 20; // of the portal that gets the log, in bytes

// Where a window fits on this screen. Its title bar needs room, too.
static QRect roomOn(const QScreen &screen) {
    const int title = QApplication::style()->pixelMetric(QStyle::PM_TitleBarHeight);
    return screen.availableGeometry().adjusted(0, title, 0, 0);
}

AppContainer::AppContainer(LogPanelTarget &log) : m_log(log) {
    const QSize room = roomOn(*screen()).size();
    setMinimumSize(smallest.boundedTo(room));
    resize(usual.boundedTo(room));
    // The window of a replay always opens in the usual size.
    if (PlayerType::isWeb() &&
        restoreGeometry(QByteArray::fromBase64(
            Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, place).toString().toLatin1())))
        fitScreen();
    connect(screen(), &QScreen::logicalDotsPerInchChanged, this, &AppContainer::followScale,
            Qt::QueuedConnection);
    new QStackedLayout(this);
    new PopUpLayer(this);
    KeyboardManager::instance().setStage(this);

    for (const char *keys : {"Ctrl+Shift+L", "Ctrl+Shift+Q", "Shift+Backspace"})
        connect(new QShortcut(QKeySequence(keys), this), &QShortcut::activated, this, &AppContainer::showLog);
    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(SystemEvent::MAIN_VIEW_LOADED, this, &AppContainer::buildMainView);
    bus.subscribe(SystemEvent::SAVE_ROOM_LOGS, this, &AppContainer::sendLog);
    bus.subscribe(ConnectionEvent::CLOSED, this, &AppContainer::connectionClosed);
    connect(controlpanel::ControlPanelModule::getInstance().model(), &Record::fieldChanged, this,
            &AppContainer::showTitle);
    connect(AuthorizationModule::getInstance().controller(),
            &authorization::AuthorizationController::backToStart, this, &AppContainer::refused,
            Qt::QueuedConnection);
    showTitle();
}

// The window may have been closed on a larger screen, or on one that isn't there any more.
void AppContainer::fitScreen() {
    if (isMaximized() || isFullScreen())
        return;
    QRect window = geometry();
    const QScreen *there = QGuiApplication::screenAt(window.center());
    const QRect room = roomOn(there ? *there : *screen());
    window.setSize(window.size().boundedTo(room.size()));
    window.moveRight(std::min(window.right(), room.right()));
    window.moveBottom(std::min(window.bottom(), room.bottom()));
    window.moveLeft(std::max(window.left(), room.left()));
    window.moveTop(std::max(window.top(), room.top()));
    setGeometry(window);
}

// On X11, Qt doesn't lay out the window anew when the scale of the desktop changes.
void AppContainer::followScale() {
    QWindow *const window = windowHandle();
    if (!window)
        return;
    // Not setGeometry(), which ends the full screen.
    QMoveEvent moved(window->position(), pos());
    QCoreApplication::sendEvent(window, &moved);
    QResizeEvent resized(window->size(), size());
    QCoreApplication::sendEvent(window, &resized);
    setMinimumSize(smallest.boundedTo(roomOn(*screen()).size()));
    update();
}

void AppContainer::showTitle() {
    const QString title = controlpanel::ControlPanelModule::getInstance().model()->title;
    setWindowTitle(title.isEmpty() ? "Palvant" : title);
}

void AppContainer::closeEvent(QCloseEvent *) {
    if (PlayerType::isWeb())
        Cookies::i().setCookies(Const::ROOM_COOKIES, place, QString::fromLatin1(saveGeometry().toBase64()));
}

// Qt calls this for the Tab key, but also when the control that has the keyboard is hidden or disabled,
// perhaps by a host while the participant types. The next space in the text would then press the next
// control, and might turn on the camera. So the keyboard goes to something that does nothing with it.
bool AppContainer::focusNextPrevChild(bool next) {
    QWidget *place = focusWidget();
    if (!place || (place->isVisible() && place->isEnabled()))
        return QWidget::focusNextPrevChild(next);
    while (place != this &&
           !(place->isVisible() && place->isEnabled() && place->focusPolicy() == Qt::NoFocus))
        place = place->parentWidget();
    place->setFocus();
    return true;
}

// --- Entering a room

void AppContainer::follow(const QString &link) {
    const shell::LaunchLink next(link);
    if (!shell::isInMeeting())
        open(link);
    else if (next.hasHost() && !next.userCode.isEmpty() && next != PreloaderExtended::roomOf(m_link))
        shell::askToLeave([=, this] { open(link); });
}

void AppContainer::start(const QString &link, bool asksFirst) {
    // System dialogs, such as those to choose a file. If one of them opens a message box when it is closed,
    // leaveRoom() closes this box.
    for (QDialog *dialog : findChildren<QDialog *>())
        dialog->close();
    shell::leaveRoom();
    Device::instance().keepAwake(false);
    delete m_preloader;
    delete m_mainView;
    // A room can ask for the log, which is then sent to the portal of the room. The log must not hold lines
    // from the rooms of another portal.
    if (const shell::LaunchLink next = PreloaderExtended::roomOf(link); next.hasHost()) {
        const QString before = std::exchange(m_portal, next.serverAddress);
        if (!before.isEmpty() && before != m_portal)
            m_log.clear();
    }
    m_link = link;
    m_parameters.clear();
    m_preloader = new PreloaderExtended(link, asksFirst);
    connect(m_preloader, &PreloaderExtended::entering, this,
            [this](const QVariantMap &parameters) { m_parameters = parameters; });
    connect(m_preloader, &PreloaderExtended::loadingComplete, this, &AppContainer::showMainView);
    connect(m_preloader, &PreloaderExtended::sendLog, this, &AppContainer::sendLog);
    connect(m_preloader, &PreloaderExtended::restarted, this, &AppContainer::open, Qt::QueuedConnection);
    layout()->addWidget(m_preloader);
}

// The main view is built behind the start screen, and is shown when all modules have loaded.
void AppContainer::buildMainView(const SystemEvent &) {
    if (m_mainView)
        return;
    m_mainView = new MainView(this);
    layout()->addWidget(m_mainView);
}

void AppContainer::showMainView() {
    static_cast<QStackedLayout *>(layout())->setCurrentWidget(m_mainView);
    PopUpLayer::of(this)->raise();
    m_preloader->deleteLater();
    // Who only listens touches nothing for a long time. The computer would go to sleep and leave the room. In
    // a replay that somebody watches, PlaybackControl says when this matters.
    if (!PlayerType::isOnlineReplay() && !PlayerType::isOfflineReplay())
        Device::instance().keepAwake(true);
    WizardsView::showToNewcomer();
}

// --- Leaving the room

void AppContainer::connectionClosed(const ConnectionEvent &event) {
    const QString reason = shell::endedBy(event);
    if (reason.isEmpty())
        return;
    Device::instance().keepAwake(false);
    const bool isLost = reason == controlpanel::ControlPanelModel::CONNECTION_CLOSE;
    AlertEX::show({.message = text("controlpanel", "mess_" + reason),
                   .title = text("controlpanel", "header_" + reason),
                   .comesByItself = true,
                   .okLabel = isLost ? text("controlpanel", "reconnect") : text("auth", "joinAnother"),
                   .okHandler = [this, isLost] { isLost ? open(m_link) : askForLink(); }});
}

void AppContainer::refused(bool sameRoom) {
    if (!sameRoom)
        askForLink();
    else if (AuthorizationModule::getInstance().model()->initialized)
        open(m_link); // some modules may have loaded already, so the whole start begins again
    else if (m_preloader)
        m_preloader->signIn();
}

// --- The log

void AppContainer::showLog() {
    if (m_logPanel && m_logPanel->isOpen())
        return m_logPanel->bringToFront();
    m_logPanel = new LogPanel(m_log);
    m_logPanel->open(this);
}

void AppContainer::sendLog() {
    QUrlQuery form;
    const auto add = [&](const QString &name, const QString &value) {
        form.addQueryItem(name, QString::fromLatin1(QUrl::toPercentEncoding(value)));
    };
    add("doaction", "SavePalvantClientLog");
    add("userId", m_parameters.value("userId").toString());
    add("logText", m_log.getLogString());
    add("scopeName", m_parameters.value("roomName").toString());
    QNetworkRequest request(QUrl(m_parameters.value("portalAddress").toString() + "Do"));
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-www-form-urlencoded");
    QNetworkReply *reply = m_network.post(request, form.query(QUrl::FullyEncoded).toUtf8());
    limitAnswer(reply, longestAnswer);
    connect(reply, &QNetworkReply::finished, this, [=, this] { logSent(reply); });
}

void AppContainer::logSent(QNetworkReply *reply) {
    reply->deleteLater();
    const QString outcome = reply->error() == QNetworkReply::NoError ? "logSent" : "logSentError";
    AlertEX::show({.message = text("alerts", outcome),
                   .title = text("alerts", outcome + "Header"),
                   .comesByItself = true});
}

} // namespace palvant::desktop
