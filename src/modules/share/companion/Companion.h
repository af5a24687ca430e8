#pragma once

#include "lib/clock/Clock.h"
#include "lib/log/LogUtil.h"
#include "modules/share/companion/DrostelHandler.h"

namespace palvant::controlpanel {
class RoomDataVO;
}

namespace palvant::share {

class ShareModel;

// The program on this computer that sends the participant's screen. It is asked to, again and again until it
// answers. The model says how far this has got.
class Companion final : public QObject {
    Q_OBJECT

public:
    explicit Companion(ShareModel &model);

    // Returns false if there can be no start, or if one is under way already.
    bool start();
    void stop();
    // The same, and closes the connection to the companion. It may have been asked already, and be about to
    // send the screen.
    void release();
    void installNewDesktop();
    // Whether the companion says that it is sending. The server learns this later. It also goes on sending
    // while the sharing starts anew at another place.
    bool isSending() const;

signals:
    // The companion has begun to send the screen, or has stopped.
    void started(bool asStream);
    void stopped();
    // The companion doesn't answer: the participant has to start or install it.
    void missing();

private:
    void continueDesktop(const std::shared_ptr<controlpanel::RoomDataVO> &room);
    void startDrostel();
    void checkDrostelInstalled();
    void launch();
    void chooseCompanion();
    void tellToStop();
    void endStart();

    void desktopDrostelEnabledHandler();
    void desktopDrostelWrongVersionHandler();
    void desktopTranslationStartedHandler();
    void desktopTranslationStoppedHandler();

    const Logger log;
    ShareModel &m_model;
    std::unique_ptr<DrostelHandler> m_handler; // made at the first start
    std::shared_ptr<StartMessage> m_startMessage;
    const QString m_linkId = Utils::newId();

    int m_start = 0; // counts the starts, so that an answer to an earlier one can be ignored
    Timer m_tries{1500};
    int m_try = 0;
    int m_launchTry = 0, m_downloadTry = 0;
    bool m_hasDesktopDriver = false;
    bool m_isAsked = false; // the companion was asked for the screen, and not told to stop since
    bool m_isSending = false;
    bool m_isStopping = false; // the companion was told to stop, and hasn't answered yet
    bool m_startDownloadNewDesktopNow = false;
    bool m_alreadyDownloadingNewDesktop = false;
};

} // namespace palvant::share
