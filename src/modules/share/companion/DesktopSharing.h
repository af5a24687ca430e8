#pragma once

#include "lib/clock/Clock.h"
#include "lib/log/LogUtil.h"
#include "modules/share/companion/DrostelHandler.h"

namespace palvant::controlpanel {
class RoomDataVO;
}

namespace palvant::share {

class ShareModel;

// Has the companion send the participant's screen: tries until it answers. The model says how far that is.
class DesktopSharing final : public QObject {
    Q_OBJECT

public:
    explicit DesktopSharing(ShareModel &model);

    void start(const QString &windowId, const QString &areaId);
    void cancel();
    void stop();
    // The screen must not go to a room that has been left.
    void leaveRoom();
    void installNewDesktop();
    // By what the companion says: the server learns it later.
    bool isSending() const { return m_isSending; }

signals:
    // The companion has begun, or ended, to send the screen.
    void started(bool asStream);
    void stopped();
    // It can't be started from here: the participant has to.
    void missing();

private:
    void continueDesktop(const std::shared_ptr<controlpanel::RoomDataVO> &room);
    void startDrostel();
    void checkDrostelInstalled();
    void launch();
    void chooseCompanion();
    void tellToStop();
    void end();

    void desktopDrostelEnabledHandler();
    void desktopDrostelWrongVersionHandler();
    void desktopTranslationStartedHandler();
    void desktopTranslationStoppedHandler();

    const Logger log;
    ShareModel &m_model;
    std::unique_ptr<DrostelHandler> m_handler; // since the first start
    std::shared_ptr<StartMessage> m_startMessage;
    const QString m_linkId = Utils::newId();

    int m_start = 0; // counts them: what the room tells may come too late
    Timer m_tries{1500};
    int m_try = 0;
    int m_launchTry = 0, m_downloadTry = 0;
    bool m_hasDesktopDriver = false;
    bool m_isAsked = false; // for the screen, and not to stop since
    bool m_isSending = false;
    bool m_isStopping = false; // told to, and has not answered
    bool m_startDownloadNewDesktopNow = false;
    bool m_alreadyDownloadingNewDesktop = false;
};

} // namespace palvant::share
