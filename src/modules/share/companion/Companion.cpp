/*
 * Drives the companion from the request to share the screen until sending ends. A start asks for
 * the room, builds the start message and sends it at each tick of a timer until the companion
 * confirms. The answers come back as bus events, whose handlers set flags that the next tick or a
 * later stop reads. In the model, checkingDesktop spans the tries, and translatingDesktop lasts
 * from the companion's word that it sends until it stops or is told to.
 */
#include "modules/share/companion/Companion.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "lib/texts/Resource.h"
#include "modules/authorization/AuthorizationFacade.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/RoomDataVO.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/share/ShareModel.h"
#include "modules/share/companion/DesktopURLParams.h"
#include "modules/share/companion/DrostelEvent.h"
#include "modules/share/model/StreamDesktopShareArea.h"

#include <QDesktopServices>

namespace palvant::share {

// Set once the newer companion has answered; later starts then wait twice as many tries before
// they report it missing.
static const QString hasNewDesktop = "hasNewDesktop";

Companion::Companion(ShareModel &model)
    : log(LogUtil::getLogger("org.zelvora.palvant.modules.share.ShareController")), m_model(model) {
    using Self = Companion;
    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(DrostelEvent::DROSTEL_ENABLED, this, &Self::desktopDrostelEnabledHandler);
    bus.subscribe(DrostelEvent::WRONG_VERSION, this, &Self::desktopDrostelWrongVersionHandler);
    bus.subscribe(DrostelEvent::TRANSLATION_STARTED, this, &Self::desktopTranslationStartedHandler);
    bus.subscribe(DrostelEvent::TRANSLATION_STOPPED, this, &Self::desktopTranslationStoppedHandler);
    connect(&m_tries, &Timer::ticked, this, &Self::checkDrostelInstalled);
}

// --- The start

// Whether the newer companion is in use. The model may already name another one, for the next start.
static bool isNewer() {
    return Bridge::getInstance().companion() == Bridge::Companion::Newer;
}

void Companion::chooseCompanion() {
    Bridge::getInstance().setCompanion(m_model.hasNewerDesktop() ? Bridge::Companion::Newer
                                                                 : Bridge::Companion::Older);
}

bool Companion::start() {
    log.info("Trying to start desktop translation...");
    if (!PlayerType::isWindows()) {
        AlertEX::show(
            {.message = text("share", "msgDesktopOnlyInWindows"), .title = text("alerts", "titleError")});
        return false;
    }
    // A second call during the tries leaves the running start as it is.
    if (m_model.checkingDesktop)
        return false;
    // This must come before chooseCompanion(), which closes the connection: the message to stop
    // has to reach the companion that is sending. stop() also marks the end as expected, so the
    // signal is sent from here.
    if (m_model.translatingDesktop && isNewer() != m_model.hasNewerDesktop()) {
        stop(); // the other companion
        emit stopped();
    }
    m_model.checkingDesktop = true;
    // Both are cleared so that the next word of a started translation is announced again, and
    // isn't answered with another request to stop.
    m_isSending = false;
    m_isStopping = false;
    m_startDownloadNewDesktopNow = false;
    m_alreadyDownloadingNewDesktop = false;
    chooseCompanion();
    // The handler connects as soon as it is made, so the companion, and with it the port, has to
    // be chosen before.
    if (!m_handler)
        m_handler = std::make_unique<DrostelHandler>();
    // The number tells the starts apart. After a start, a stop and a new start, the answer for 1
    // finds m_start at 2 and is dropped. After a stop alone, checkingDesktop is false.
    PVAPI::getRoomInfo([this, start = ++m_start](const std::shared_ptr<controlpanel::RoomDataVO> &room) {
        if (start == m_start && m_model.checkingDesktop)
            continueDesktop(room);
    });
    return true;
}

void Companion::continueDesktop(const std::shared_ptr<controlpanel::RoomDataVO> &room) {
    const ConnectionInfo server = ModelsFacade::getConnectionInfo();
    if (server.protocol != "rtmp") {
        // Without this, checkingDesktop would stay true and start() would refuse each further
        // call.
        endStart();
        AlertEX::show({.message = text("share", "desktopRTMPError"),
                       .title = text("alerts", "titleError"),
                       .comesByItself = true});
        return;
    }
    const QString stream = StreamDesktopShareArea::STREAM + ModelsFacade::getOwnUserId();
    const QString place = authorization::AuthorizationModule::getInstance().model()->address();
    const DesktopURLParams link{.uid = m_linkId,
                                .version = m_model.desktopAppVersion,
                                .roomName = room ? room->name() : QString(),
                                .address = place + '/' + stream + " conn=S:" + stream +
                                           " conn=S: conn=S: conn=S: conn=B:0 conn=S:"};
    m_startMessage = std::make_shared<StartMessage>();
    m_startMessage->userId = ModelsFacade::getOwnUserId();
    m_startMessage->address = server.address;
    m_startMessage->port = server.port;
    m_startMessage->protocol = server.protocol;
    m_startMessage->appName = server.appName;
    m_startMessage->room = server.room;
    m_startMessage->newParams = link.toString();
    log.debug("Drostel connection info: {0}", server.toString());
    startDrostel();
}

void Companion::startDrostel() {
    log.info("Checking Drostel...");
    // An answer to an earlier start must not end the tries of this one.
    m_hasDesktopDriver = false;
    m_try = 0;
    m_launchTry = 3;
    if (isNewer()) {
        // A companion that has answered before gets more time.
        Bridge &bridge = Bridge::getInstance();
        // This has to be read before the connection is closed below. A newer companion that is
        // neither connected nor known from the cookie is launched at try 4 and reported missing at
        // try 12; with both, it is tries 8 and 24.
        const int start = bridge.isConnected() ? 2 : 1;
        const int install =
            Cookies::i().getPropertyByPath(Const::ROOM_COOKIES, hasNewDesktop).toBool() ? 2 : 1;
        log.info("Desktop application factors: Start: {0}, install: {1}", start, install);
        m_launchTry = 4 * start;
        m_downloadTry = 12 * install;
        bridge.disconnectFromCompanion();
    }
    m_tries.start();
    checkDrostelInstalled();
}

void Companion::checkDrostelInstalled() {
    if (m_hasDesktopDriver) {
        log.info("Drostel is started!");
        return endStart();
    }
    log.info("Connecting to drostel. Try {0}", ++m_try);
    // A message sent while the connection is closed is lost, so the companion counts as asked only
    // if it is connected before the sending. tellToStop() relies on this.
    m_isAsked |= Bridge::getInstance().isConnected();
    m_handler->send(m_startMessage);
    // The test is for equality, so the launch happens once in a start while the tries go on.
    if (m_try == m_launchTry)
        launch();
    if (!isNewer())
        return;
    // Reached at the download try, or at the first tick after the companion reported a wrong
    // version. The last flag keeps it to once per start.
    if ((m_try == m_downloadTry || m_startDownloadNewDesktopNow) && !m_alreadyDownloadingNewDesktop) {
        log.info("No answer from drostel. Downloading appllication...");
        installNewDesktop();
    }
    // Tries 10, 20 and so on drop the connection, so that the next try opens a fresh one.
    if (m_try % 10 == 0)
        Bridge::getInstance().disconnectFromCompanion();
}

// Only the newer companion can be started by a link.
void Companion::launch() {
    log.info("No answer from drostel. Starting appllication...");
    if (!isNewer() || !QDesktopServices::openUrl(QUrl(DesktopURLParams::LINK)))
        emit missing();
}

// Nothing is downloaded here: the participant has to install the program. If the companion has the wrong
// version, the participant has been told already.
void Companion::installNewDesktop() {
    m_alreadyDownloadingNewDesktop = true;
    log.info("Downloading new desktop...");
    if (!m_startDownloadNewDesktopNow)
        emit missing();
}

// --- The end

void Companion::endStart() {
    // Clearing checkingDesktop also makes start() accept a new call, and discards room info that
    // is still on its way.
    m_tries.stop();
    m_model.checkingDesktop = false;
}

// Tells the companion to stop, even if the connection is closed: otherwise it could go on sending the screen
// without the participant's knowledge.
void Companion::tellToStop() {
    // Without a start in this run, the bridge still has its initial choice, the older companion,
    // which may not be the one that is sending.
    if (!m_handler && m_model.translatingDesktop)
        chooseCompanion(); // the companion has been sending since an earlier run of this program
    m_isSending = false;
    m_isStopping = true;
    const auto status = std::make_shared<StatusMessage>();
    // An open connection is kept for the answer. A closed one is opened just for this message, and
    // only if the companion may be sending or about to.
    if (Bridge::getInstance().isConnected())
        DrostelHandler::send(status);
    else if (m_isAsked || m_model.translatingDesktop)
        Bridge::getInstance().sendLast(status);
    m_isAsked = false;
}

void Companion::stop() {
    log.info("Trying to stop desktop translation...");
    // This comes first because it reads translatingDesktop to decide whether a closed connection
    // is worth opening.
    tellToStop();
    m_model.translatingDesktop = false;
    endStart();
}

void Companion::release() {
    if (m_handler || m_model.translatingDesktop) {
        stop();
        Bridge::getInstance().disconnectFromCompanion();
    }
}

// --- What the companion says

bool Companion::isSending() const {
    // start() clears m_isSending but leaves translatingDesktop, so the second part covers a new
    // start while the companion still sends.
    return m_isSending || (m_model.checkingDesktop && m_model.translatingDesktop);
}

void Companion::desktopDrostelEnabledHandler() {
    log.info("Desktop translation enabled");
    // The tries end at the next tick, not here.
    m_hasDesktopDriver = true;
    if (isNewer())
        Cookies::i().setCookies(Const::ROOM_COOKIES, hasNewDesktop, true);
}

void Companion::desktopDrostelWrongVersionHandler() {
    log.info("User has wrong version of desktop application!");
    // The next try connects anew, and the flag makes it call installNewDesktop() without reporting
    // the companion missing.
    Bridge::getInstance().disconnectFromCompanion();
    m_startDownloadNewDesktopNow = true;
}

void Companion::desktopTranslationStartedHandler() {
    // A start message may have overtaken the wish to stop: the companion begins after stop() was
    // called, and is told again.
    if (m_isStopping)
        return tellToStop();
    log.info("Own desktop translation started");
    m_model.translatingDesktop = true;
    if (!std::exchange(m_isSending, true)) // some companions repeat this message
        emit started(isNewer());
}

void Companion::desktopTranslationStoppedHandler() {
    log.info("Own desktop translation stopped");
    m_isSending = false;
    m_model.translatingDesktop = false;
    if (!std::exchange(m_isStopping, false)) // otherwise the area is being removed already
        emit stopped();
}

} // namespace palvant::share
